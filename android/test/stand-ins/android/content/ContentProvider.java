package android.content;

public abstract class ContentProvider {
  public Context getContext() { return new Context(); }
}

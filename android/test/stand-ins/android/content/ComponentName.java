package android.content;

public class ComponentName {
  private final String name;
  public ComponentName(Context context, Class<?> type) { name = type.getName(); }
  public String getClassName() { return name; }
}

package android.content;

public class ComponentName {
  private final String name;
  public ComponentName(Context context, Class<?> type) { this(context, type.getName()); }
  public ComponentName(Context context, String name) { this.name = name; }
  @Override public boolean equals(Object other) { return other instanceof ComponentName && name.equals(((ComponentName) other).name); }
  @Override public int hashCode() { return name.hashCode(); }
  public String getClassName() { return name; }
}

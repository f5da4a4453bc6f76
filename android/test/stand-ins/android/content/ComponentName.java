package android.content;

public class ComponentName {
  private final String name;
  public ComponentName(Context context, Class<?> type) { this(context, type.getName()); }
  public ComponentName(Context context, String name) { this.name = name; }
  public String getClassName() { return name; }
}

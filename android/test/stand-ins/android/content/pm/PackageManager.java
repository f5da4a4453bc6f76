package android.content.pm;

public class PackageManager {
  public static final int PERMISSION_GRANTED = 0;
  /** Who installed the app. */
  public static String installer;
  public PackageInfo getPackageInfo(String name, int flags) {
    PackageInfo app = new PackageInfo();
    app.versionName = "1.0.0";
    app.versionCode = 1_000_000;
    return app;
  }
  public String getInstallerPackageName(String name) { return installer; }
  public static class NameNotFoundException extends Exception {}
}

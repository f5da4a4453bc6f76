package app.kestova.system;

import android.content.ActivityNotFoundException;
import android.content.ClipData;
import android.content.ClipboardManager;
import android.content.Context;
import android.content.Intent;
import android.content.pm.PackageInfo;
import android.content.pm.PackageManager;
import android.net.Uri;
import android.os.Build;
import android.os.PowerManager;
import android.provider.Settings;
import android.webkit.JavascriptInterface;
import app.kestova.MainActivity;
import app.kestova.R;
import org.json.JSONException;
import org.json.JSONObject;

/** What the page calls as `kestovaSystem`: the window, the phone and its other apps. */
public final class SystemBridge {
  private final MainActivity window;

  public SystemBridge(MainActivity window) {
    this.window = window;
  }

  /** Where the API is: an origin, without a slash at its end. */
  @JavascriptInterface
  public String serverAddress() {
    return window.getString(R.string.server);
  }

  /** What the system covers, in layout pixels: top, right, bottom and left. "kestova-insets" tells of a change. */
  @JavascriptInterface
  public String insets() {
    return window.insets();
  }

  /** The system's setting. "kestova-appearance" tells of a change. */
  @JavascriptInterface
  public boolean isDark() {
    return window.isDark();
  }

  @JavascriptInterface
  public void setBars(boolean isDark) {
    window.runOnUiThread(() -> window.setBars(isDark));
  }

  /** A swipe from the left edge is the page's own, in the middle of its height. */
  @JavascriptInterface
  public void reserveEdge(boolean isReserved) {
    window.runOnUiThread(() -> window.reserveEdge(isReserved));
  }

  @JavascriptInterface
  public void exit() {
    window.runOnUiThread(window::finishAndRemoveTask);
  }

  /** false: the phone has no program for this address. */
  @JavascriptInterface
  public boolean open(String address) {
    return MainActivity.open(window, address);
  }

  /** The links to the app that came since the last call, as a JSON list. "kestova-link" tells of new ones. */
  @JavascriptInterface
  public String takeLinks() {
    return window.links.take();
  }

  @JavascriptInterface
  public void copy(String text) {
    clipboard().setPrimaryClip(ClipData.newPlainText("Kestova", text));
  }

  private ClipboardManager clipboard() {
    return (ClipboardManager) window.getSystemService(Context.CLIPBOARD_SERVICE);
  }

  /** The system's page about this app. */
  @JavascriptInterface
  public void openAppSettings() {
    window.startActivity(new Intent(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, Uri.fromParts("package", window.getPackageName(), null)));
  }

  @JavascriptInterface
  public void openNotificationSettings() {
    openOr(new Intent("android.settings.APP_NOTIFICATION_SETTINGS").putExtra("android.provider.extra.APP_PACKAGE", window.getPackageName()));
  }

  @JavascriptInterface
  public void openBatterySettings() {
    openOr(new Intent(Settings.ACTION_IGNORE_BATTERY_OPTIMIZATION_SETTINGS));
  }

  /** Some makers leave a page out; what it has can then be reached from the page about the app. */
  private void openOr(Intent page) {
    try {
      window.startActivity(page);
    } catch (ActivityNotFoundException error) {
      openAppSettings();
    }
  }

  /** Whether the system may stop the app to save power. */
  @JavascriptInterface
  public boolean isBatteryOptimized() {
    PowerManager power = (PowerManager) window.getSystemService(Context.POWER_SERVICE);
    return !power.isIgnoringBatteryOptimizations(window.getPackageName());
  }

  /** What the phone says of itself, and who installed the app: a store, the system's installer, or nobody it knows. */
  @JavascriptInterface
  public String device() throws JSONException, PackageManager.NameNotFoundException {
    PackageManager packages = window.getPackageManager();
    PackageInfo app = packages.getPackageInfo(window.getPackageName(), 0);
    String installer = packages.getInstallerPackageName(window.getPackageName());
    String name = Settings.Global.getString(window.getContentResolver(), "device_name");
    return new JSONObject()
        .put("appVersion", app.versionName)
        .put("buildNumber", String.valueOf(app.versionCode))
        .put("brand", Build.BRAND)
        .put("model", Build.MODEL)
        .put("osVersion", String.valueOf(Build.VERSION.SDK_INT))
        .put("installerPackage", installer == null ? "" : installer)
        .put("name", name == null ? Build.MODEL : name)
        .toString();
  }
}

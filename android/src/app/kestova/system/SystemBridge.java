package app.kestova.system;

import android.os.Build;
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

  /** false: the phone has no program for this address. */
  @JavascriptInterface
  public boolean open(String address) {
    return MainActivity.open(window, address);
  }

  @JavascriptInterface
  public void exit() {
    window.runOnUiThread(window::finishAndRemoveTask);
  }

  @JavascriptInterface
  public String device() throws JSONException {
    return new JSONObject()
        .put("brand", Build.BRAND)
        .put("model", Build.MODEL)
        .put("osVersion", String.valueOf(Build.VERSION.SDK_INT))
        .toString();
  }
}

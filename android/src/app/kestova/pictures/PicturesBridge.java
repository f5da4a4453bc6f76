package app.kestova.pictures;

import android.Manifest;
import android.content.pm.PackageManager;
import android.webkit.JavascriptInterface;
import app.kestova.MainActivity;

/** What the page calls as `kestovaPictures`. A request to `/own/PATH?album=NAME` puts one into an album. */
public final class PicturesBridge {
  private final MainActivity window;

  public PicturesBridge(MainActivity window) {
    this.window = window;
  }

  @JavascriptInterface
  public boolean mayFillAlbum() {
    return Album.isFree()
        || window.checkSelfPermission(Manifest.permission.WRITE_EXTERNAL_STORAGE) == PackageManager.PERMISSION_GRANTED;
  }

  /** The event "kestova-permission" follows, once the user has answered. */
  @JavascriptInterface
  public void askForAlbum() {
    window.askPermission(Manifest.permission.WRITE_EXTERNAL_STORAGE);
  }

  /** Opens the system's sheet for a PNG of the app's own files. "kestova-return" follows, once the user is back. */
  @JavascriptInterface
  public void share(String path, String title) {
    window.visit(SharedPictures.sheetFor(window, path, title));
  }

  /** Whether the user chose an app for the last one. */
  @JavascriptInterface
  public boolean isShared() {
    return SharedPictures.Choice.isMade;
  }

  /** Whether the system asks the user no more: only its settings can allow the camera then. To be called after a refusal. */
  @JavascriptInterface
  public boolean isCameraBlocked() {
    return !Camera.isAllowed(window) && !window.shouldShowRequestPermissionRationale(Manifest.permission.CAMERA);
  }
}

package app.kestova.pictures;

import android.Manifest;
import android.content.pm.PackageManager;
import android.webkit.PermissionRequest;
import app.kestova.MainActivity;
import java.util.Arrays;

/** Answers when the page wants to see: the system asks the user first. */
public final class Camera {
  private static final String[] PICTURE_ALONE = {PermissionRequest.RESOURCE_VIDEO_CAPTURE};

  private final MainActivity window;
  private PermissionRequest question;

  public Camera(MainActivity window) {
    this.window = window;
  }

  /** Of the app's own page; any other gets no answer but "no". */
  public void take(PermissionRequest asked) {
    if (!Arrays.equals(asked.getResources(), PICTURE_ALONE)) {
      asked.deny();
      return;
    }
    question = asked;
    if (isAllowed(window)) answer();
    else window.askPermission(Manifest.permission.CAMERA);
  }

  /** To be called whenever the user has answered the system. */
  public void answer() {
    if (question == null) return;
    if (isAllowed(window)) question.grant(PICTURE_ALONE);
    else question.deny();
    question = null;
  }

  static boolean isAllowed(MainActivity window) {
    return window.checkSelfPermission(Manifest.permission.CAMERA) == PackageManager.PERMISSION_GRANTED;
  }
}

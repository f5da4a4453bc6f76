package app.kestova;

import android.net.Uri;
import android.webkit.PermissionRequest;
import android.webkit.WebView;

/** A page wants to see or to hear. */
final class CameraQuestion extends PermissionRequest {
  private final String page;
  private final String wish;
  private Boolean answer;

  private CameraQuestion(String page, String wish) {
    this.page = page;
    this.wish = wish;
  }

  /** Whether the window lets it. */
  static boolean ask(String page, String wish) {
    CameraQuestion question = new CameraQuestion(page, wish);
    WebView.chrome.onPermissionRequest(question);
    return question.answer;
  }

  @Override public Uri getOrigin() { return Uri.parse(page); }
  @Override public String[] getResources() { return new String[] {wish}; }
  @Override public void grant(String[] resources) { answer = true; }
  @Override public void deny() { answer = false; }
}

package app.kestova.files;

import android.content.Context;
import android.content.SharedPreferences;
import android.webkit.JavascriptInterface;

/** What the page calls as `kestovaFiles`. Every call answers at once and comes on a thread of its own; an exception is one there too. */
public final class FilesBridge {
  private final OwnFiles own;
  private final SharedPreferences texts;

  public FilesBridge(Context context, OwnFiles own) {
    this.own = own;
    texts = context.getSharedPreferences("texts", Context.MODE_PRIVATE);
  }

  /** For a request to `/own/NAME?NUMBER`, which appends the text to that file and tells how it went. */
  @JavascriptInterface
  public void handOver(String number, String text) {
    own.handOver(number, text);
  }

  /** A small text; null: there is none. */
  @JavascriptInterface
  public String text(String key) {
    return texts.getString(key, null);
  }

  @JavascriptInterface
  public void setText(String key, String text) {
    if (!texts.edit().putString(key, text).commit()) throw new IllegalStateException("The text can't be stored");
  }

  @JavascriptInterface
  public void removeText(String key) {
    if (!texts.edit().remove(key).commit()) throw new IllegalStateException("The text can't be removed");
  }
}

package app.kestova.files;

import android.util.Base64;
import android.webkit.JavascriptInterface;
import java.io.File;
import java.util.Arrays;
import org.json.JSONArray;

/**
 * What the page calls as `kestovaFiles`. It waits for each call, so reading and writing are requests instead: to `/own/PATH`, to
 * `/own/PATH?write=NAME` and to `/own/PATH?append=NAME`.
 */
public final class FilesBridge {
  private final OwnFiles own;

  public FilesBridge(OwnFiles own) {
    this.own = own;
  }

  /** One more piece of the content that a request will name. */
  @JavascriptInterface
  public void handOver(String name, String base64) {
    own.handOver(name, Base64.decode(base64, Base64.DEFAULT));
  }

  /** "file", "folder" or null. */
  @JavascriptInterface
  public String kind(String path) {
    File file = own.find(path);
    return file.isDirectory() ? "folder" : file.exists() ? "file" : null;
  }

  /** Names, as a JSON list; null: there is no such folder. */
  @JavascriptInterface
  public String list(String path) {
    String[] names = own.find(path).list();
    return names == null ? null : new JSONArray(Arrays.asList(names)).toString();
  }

  @JavascriptInterface
  public void makeFolder(String path) {
    File folder = own.find(path);
    if (!folder.mkdirs() && !folder.isDirectory()) throw new IllegalStateException("No folder can be made: " + path);
  }

  @JavascriptInterface
  public void remove(String path) {
    OwnFiles.remove(own.find(path));
  }
}

package app.kestova;

import android.content.Context;
import android.net.Uri;
import android.util.Log;
import android.webkit.RenderProcessGoneDetail;
import android.webkit.WebResourceRequest;
import android.webkit.WebResourceResponse;
import android.webkit.WebView;
import android.webkit.WebViewClient;
import app.kestova.files.OwnFiles;
import app.kestova.pictures.Album;
import java.io.ByteArrayInputStream;
import java.io.IOException;
import java.io.InputStream;
import java.util.Collections;

/** Answers for the app's own address with the files in the package. Nothing of that address ever reaches the network. */
final class AppPage extends WebViewClient {
  /** All that users have belongs to this address: with another one, they would start from nothing. */
  static final String ORIGIN = "https://app.kestova.invalid";

  private final Context context;
  private final OwnFiles own;
  private final Runnable restart;

  AppPage(Context context, OwnFiles own, Runnable restart) {
    this.context = context;
    this.own = own;
    this.restart = restart;
  }

  static boolean isOurs(Uri address) {
    return ORIGIN.equals(address.getScheme() + "://" + address.getAuthority());
  }

  @Override
  public WebResourceResponse shouldInterceptRequest(WebView view, WebResourceRequest request) {
    Uri address = request.getUrl();
    if (!isOurs(address)) return null;
    String path = address.getPath().equals("/") ? "/index.html" : address.getPath();
    if (path.startsWith("/own/")) return answerOwn(path.substring("/own/".length()), address.getQuery());
    try {
      return answer(200, "OK", typeOf(path), context.getAssets().open("app" + path));
    } catch (IOException error) {
      return answer(404, "Not Found", "text/plain", nothing());
    }
  }

  private WebResourceResponse answerOwn(String path, String question) {
    try {
      if (question == null) {
        InputStream content = own.read(path);
        return content == null ? answer(404, "Not Found", "text/plain", nothing()) : answer(200, "OK", typeOf(path), content);
      }
      String name = question.substring(question.indexOf('=') + 1);
      if (question.startsWith("album=")) Album.add(context, own.find(path), name);
      else if (question.startsWith("append=")) own.append(path, name);
      else own.write(path, name);
      return answer(200, "OK", "text/plain", nothing());
    } catch (IOException | RuntimeException error) {
      Log.e("Kestova", "A file can't be read or written", error);
      return answer(507, "Insufficient Storage", "text/plain", nothing());
    }
  }

  private static InputStream nothing() {
    return new ByteArrayInputStream(new byte[0]);
  }

  private static WebResourceResponse answer(int status, String reason, String type, InputStream body) {
    String encoding = type.startsWith("image/") ? null : "utf-8";
    // Kept by nobody: after an update the files are others.
    return new WebResourceResponse(type, encoding, status, reason, Collections.singletonMap("Cache-Control", "no-store"), body);
  }

  /** Browsers run no script whose type is wrong, and the system's own table lacks some of these. */
  private static String typeOf(String path) {
    switch (path.substring(path.lastIndexOf('.') + 1)) {
      case "html": return "text/html";
      case "js": return "text/javascript";
      case "css": return "text/css";
      case "json": return "application/json";
      case "webmanifest": return "application/manifest+json";
      case "svg": return "image/svg+xml";
      case "png": return "image/png";
      case "webp": return "image/webp";
      case "jpg": return "image/jpeg";
      case "woff2": return "font/woff2";
      case "wasm": return "application/wasm";
      case "wav": return "audio/wav";
      case "mp3": return "audio/mpeg";
      default: return "application/octet-stream";
    }
  }

  /** Other pages open in the browser; here they would get hold of the phone through the bridges. */
  @Override
  public boolean shouldOverrideUrlLoading(WebView view, String address) {
    if (isOurs(Uri.parse(address))) return false;
    MainActivity.open(context, address);
    return true;
  }

  /** Without this answer the system would end the whole app when it takes back the page's memory. */
  public boolean onRenderProcessGone(WebView view, RenderProcessGoneDetail detail) {
    restart.run();
    return true;
  }
}

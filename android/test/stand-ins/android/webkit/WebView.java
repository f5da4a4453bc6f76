package android.webkit;

import java.util.ArrayList;
import java.util.HashMap;
import java.util.List;
import java.util.Map;

/** The page itself runs in a browser on the same machine; here is what the window wants from it. */
public class WebView extends android.view.View {
  public static class Script {
    public final String text;
    public final ValueCallback<String> answer;
    Script(String text, ValueCallback<String> answer) { this.text = text; this.answer = answer; }
  }

  public static WebViewClient client;
  public static WebChromeClient chrome;
  /** By the name that the page calls them. */
  public static final Map<String, Object> bridges = new HashMap<>();
  /** Not yet run by the page. */
  public static final List<Script> scripts = new ArrayList<>();
  /** What the window did that a person would see. */
  public static final List<String> reports = new ArrayList<>();

  /** Of the window's edge, where a swipe isn't "back". */
  public static List<android.graphics.Rect> reserved = new ArrayList<>();

  public static void report(String event) { reports.add(event); }

  public WebView(android.content.Context context) { super(context); }
  public static void setWebContentsDebuggingEnabled(boolean enabled) {}
  public WebSettings getSettings() { return new LooseSettings(); }
  public void setWebViewClient(WebViewClient client) { WebView.client = client; }
  public void setWebChromeClient(WebChromeClient client) { WebView.chrome = client; }
  public void addJavascriptInterface(Object bridge, String name) { bridges.put(name, bridge); }
  public void loadUrl(String address) { report("loaded " + address); }
  public void evaluateJavascript(String script, ValueCallback<String> answer) { scripts.add(new Script(script, answer)); }
  public void destroy() {}
  public void setSystemGestureExclusionRects(List<android.graphics.Rect> parts) { reserved = parts; }
}

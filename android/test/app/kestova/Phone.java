package app.kestova;

import android.app.Activity;
import android.app.Notification;
import android.appwidget.AppWidgetManager;
import android.content.Context;
import android.content.Intent;
import android.content.res.Resources;
import android.net.Uri;
import android.security.KeyStoreOfPhone;
import android.webkit.JavascriptInterface;
import android.webkit.PermissionRequest;
import android.webkit.WebResourceRequest;
import android.webkit.WebResourceResponse;
import android.webkit.WebView;
import android.widget.RemoteViews;
import app.kestova.pictures.SharedPictures;
import app.kestova.reminders.AlarmReceiver;
import app.kestova.reminders.Ring;
import com.sun.net.httpserver.HttpExchange;
import com.sun.net.httpserver.HttpServer;
import java.io.ByteArrayInputStream;
import java.io.IOException;
import java.io.InputStream;
import java.lang.reflect.InvocationTargetException;
import java.lang.reflect.Method;
import java.lang.reflect.Proxy;
import java.net.InetAddress;
import java.net.InetSocketAddress;
import java.nio.file.Files;
import java.util.Base64;
import java.util.Collections;
import org.json.JSONArray;
import org.json.JSONObject;

/** Runs the package's classes for a page in the browser of this machine, which `e2e/android/phone.ts` connects. Prints its port. */
public final class Phone {
  private static final MainActivity window = new MainActivity();

  public static void main(String[] arguments) throws IOException {
    window.onCreate(null);
    HttpServer server = HttpServer.create(new InetSocketAddress(InetAddress.getLoopbackAddress(), 0), 0);
    server.createContext("/file", exchange -> {
      WebResourceResponse file = WebView.client.shouldInterceptRequest(null, requestFor(exchange.getRequestURI().getRawQuery()));
      exchange.getResponseHeaders().add("Content-Type", file.type);
      file.headers.forEach(exchange.getResponseHeaders()::add);
      send(exchange, file.status, file.body);
    });
    server.createContext("/call/", exchange -> answer(exchange, Phone::call));
    server.createContext("/do/", exchange -> answer(exchange, Phone::act));
    server.start();
    System.out.println(server.getAddress().getPort());
  }

  private static WebResourceRequest requestFor(String address) {
    return (WebResourceRequest) Proxy.newProxyInstance(Phone.class.getClassLoader(), new Class<?>[] {WebResourceRequest.class},
        (proxy, method, values) -> method.getName().equals("getUrl") ? Uri.parse(address) : null);
  }

  /** As the page calls a bridge: "kestovaFiles.kind". */
  private static Object call(String path, JSONArray values) throws Exception {
    Object bridge = WebView.bridges.get(path.substring(0, path.indexOf('.')));
    String name = path.substring(path.indexOf('.') + 1);
    for (Method method : bridge.getClass().getMethods()) {
      if (!method.getName().equals(name) || !method.isAnnotationPresent(JavascriptInterface.class)) continue;
      Object[] list = new Object[values.length()];
      for (int i = 0; i < list.length; i++) list[i] = values.get(i);
      method.setAccessible(true);
      return method.invoke(bridge, list);
    }
    throw new NoSuchMethodException(name);
  }

  /** What the system or the user does. */
  private static Object act(String name, JSONArray values) throws Exception {
    switch (name) {
      case "back": window.onBackPressed(); return null;
      case "ring": Ring.at(window, values.getLong(0)); return null;
      case "restart": {
        Context.alarms.exact = 0;
        new AlarmReceiver().onReceive(window, null);
        return null;
      }
      case "press": {
        Notification shown = Context.notifications.shown.remove(values.getString(0));
        window.onNewIntent(shown.pressed.intent);
        return null;
      }
      case "refuse": Activity.isWilling = false; return null;
      case "night": {
        Resources.isNight = values.getBoolean(0);
        window.onConfigurationChanged(window.getResources().getConfiguration());
        return null;
      }
      case "signs": return Activity.hasDarkSigns ? "dark" : "light";
      case "edge": return WebView.reserved.isEmpty() ? "back" : "page";
      case "link": window.onNewIntent(new Intent(Intent.ACTION_VIEW, Uri.parse(values.getString(0)))); return null;
      case "choose an app": {
        byte[] picture = Files.readAllBytes(new SharedPictures().openFile(window.visited.data, "r").file.toPath());
        new SharedPictures.Choice().onReceive(window, null);
        window.onActivityResult(window.visitCode, 0, null);
        return Base64.getEncoder().encodeToString(picture);
      }
      case "camera": return CameraQuestion.ask(AppPage.ORIGIN + "/", PermissionRequest.RESOURCE_VIDEO_CAPTURE);
      case "key store": KeyStoreOfPhone.busyFor = values.getBoolean(0) ? Integer.MAX_VALUE : 0; return null;
      case "alarm": return Context.alarms.exact;
      case "pending": return new JSONArray((String) call("kestovaReminders.pending", new JSONArray())).length();
      case "shown": return new JSONArray(Context.notifications.shown.keySet());
      case "widget": {
        RemoteViews drawn = AppWidgetManager.drawn.get(values.getInt(0));
        return new JSONArray(drawn == null ? Collections.emptyList() : drawn.texts);
      }
      case "reports": return new JSONArray(WebView.reports);
      case "scripts": {
        JSONArray texts = new JSONArray();
        for (WebView.Script script : WebView.scripts) texts.put(script.text);
        return texts;
      }
      case "answers": {
        for (int i = 0; i < values.length(); i++) {
          WebView.Script script = WebView.scripts.remove(0);
          if (script.answer != null) script.answer.onReceiveValue(values.getString(i));
        }
        return null;
      }
      default: throw new IllegalArgumentException(name);
    }
  }

  private interface Work {
    Object run(String name, JSONArray values) throws Exception;
  }

  private static void answer(HttpExchange exchange, Work work) throws IOException {
    String path = exchange.getRequestURI().getPath();
    String body = new String(exchange.getRequestBody().readAllBytes(), "utf-8");
    JSONObject answer = new JSONObject();
    try {
      try {
        answer.put("value", work.run(path.substring(path.lastIndexOf('/') + 1), new JSONArray(body)));
      } catch (InvocationTargetException error) {
        answer.put("error", error.getCause().toString());
      } catch (Exception error) {
        answer.put("error", error.toString());
      }
    } catch (org.json.JSONException error) {
      throw new IOException(error);
    }
    send(exchange, 200, new ByteArrayInputStream(answer.toString().getBytes("utf-8")));
  }

  private static void send(HttpExchange exchange, int status, InputStream body) throws IOException {
    byte[] bytes = body.readAllBytes();
    exchange.sendResponseHeaders(status, bytes.length == 0 ? -1 : bytes.length);
    if (bytes.length > 0) exchange.getResponseBody().write(bytes);
    exchange.close();
  }
}

package app.kestova.widgets;

import android.content.Context;
import android.webkit.JavascriptInterface;
import org.json.JSONException;
import org.json.JSONObject;

/** What the page calls as `kestovaWidgets`. */
public final class WidgetsBridge {
  private final Context context;

  public WidgetsBridge(Context context) {
    this.context = context;
  }

  /** The tasks of the next days, each day's under its date: {"2027-01-31": [{"title": "…", "isDone": false}]}. */
  @JavascriptInterface
  public void showDays(String json) throws JSONException {
    TodayWidget.show(context, new JSONObject(json));
  }

  /** Asks the launcher to put the widget on the home screen; false where it takes no such requests. */
  @JavascriptInterface
  public boolean pinToday() {
    return TodayWidget.pin(context);
  }
}

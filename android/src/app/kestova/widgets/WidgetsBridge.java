package app.kestova.widgets;

import android.appwidget.AppWidgetManager;
import android.content.ComponentName;
import android.content.Context;
import android.webkit.JavascriptInterface;
import java.util.Calendar;

/** What the page calls as `kestovaWidgets`. */
public final class WidgetsBridge {
  private final Context context;

  public WidgetsBridge(Context context) {
    this.context = context;
  }

  /** JSON: {"weekStart": 1, "days": {"2027-01-31": [{"title": "…", "time": "09:30", "mark": "low"}]}}. */
  @JavascriptInterface
  public void show(String content) {
    WidgetDays.save(context, content);
    Calendar now = Calendar.getInstance();
    new TodayWidget().drawAll(context, now);
    new WeekWidget().drawAll(context, now);
  }

  @JavascriptInterface
  public boolean canPin() {
    return AppWidgetManager.getInstance(context).isRequestPinAppWidgetSupported();
  }

  /** Asks the launcher to put the widget on the home screen; false where it takes no such requests. */
  @JavascriptInterface
  public boolean pinToday() {
    return pin(TodayWidget.class);
  }

  @JavascriptInterface
  public boolean pinWeek() {
    return pin(WeekWidget.class);
  }

  private boolean pin(Class<?> widget) {
    return canPin() && AppWidgetManager.getInstance(context).requestPinAppWidget(new ComponentName(context, widget), null, null);
  }
}

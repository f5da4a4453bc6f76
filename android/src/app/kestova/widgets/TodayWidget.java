package app.kestova.widgets;

import android.app.PendingIntent;
import android.appwidget.AppWidgetManager;
import android.appwidget.AppWidgetProvider;
import android.content.ComponentName;
import android.content.Context;
import android.content.Intent;
import android.content.SharedPreferences;
import android.widget.RemoteViews;
import app.kestova.MainActivity;
import app.kestova.R;
import java.text.SimpleDateFormat;
import java.util.Date;
import java.util.Locale;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** Today's tasks on the home screen, from the copy that the page left: its database is out of reach here. */
public final class TodayWidget extends AppWidgetProvider {
  private static final int MOST_ROWS = 6;

  static void show(Context context, JSONObject days) throws JSONException {
    storage(context).edit().putString("days", days.toString()).apply();
    draw(context);
  }

  static boolean pin(Context context) {
    AppWidgetManager widgets = AppWidgetManager.getInstance(context);
    return widgets.isRequestPinAppWidgetSupported() && widgets.requestPinAppWidget(nameOf(context), null, null);
  }

  @Override
  public void onUpdate(Context context, AppWidgetManager widgets, int[] ids) {
    try {
      draw(context);
    } catch (JSONException error) {
      throw new IllegalStateException(error);
    }
  }

  private static void draw(Context context) throws JSONException {
    String today = new SimpleDateFormat("yyyy-MM-dd", Locale.ROOT).format(new Date());
    JSONArray tasks = new JSONObject(storage(context).getString("days", "{}")).optJSONArray(today);
    int count = tasks == null ? 0 : tasks.length();
    RemoteViews widget = new RemoteViews(context.getPackageName(), R.layout.today_widget);
    if (count == 0) addRow(context, widget, context.getString(R.string.nothing_today));
    for (int i = 0; i < Math.min(count, MOST_ROWS); i++) {
      JSONObject task = tasks.getJSONObject(i);
      addRow(context, widget, (task.optBoolean("isDone") ? "✓ " : "○ ") + task.optString("title"));
    }
    if (count > MOST_ROWS) addRow(context, widget, context.getString(R.string.more, count - MOST_ROWS));
    Intent window = new Intent(context, MainActivity.class);
    widget.setOnClickPendingIntent(R.id.rows, PendingIntent.getActivity(context, 0, window, PendingIntent.FLAG_IMMUTABLE));
    AppWidgetManager.getInstance(context).updateAppWidget(nameOf(context), widget);
  }

  private static void addRow(Context context, RemoteViews widget, String text) {
    RemoteViews row = new RemoteViews(context.getPackageName(), R.layout.today_row);
    row.setTextViewText(R.id.row, text);
    widget.addView(R.id.rows, row);
  }

  private static ComponentName nameOf(Context context) {
    return new ComponentName(context, TodayWidget.class);
  }

  private static SharedPreferences storage(Context context) {
    return context.getSharedPreferences("widget", Context.MODE_PRIVATE);
  }
}

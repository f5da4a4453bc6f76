package app.kestova.widgets;

import android.app.AlarmManager;
import android.app.PendingIntent;
import android.appwidget.AppWidgetManager;
import android.appwidget.AppWidgetProvider;
import android.content.ComponentName;
import android.content.Context;
import android.content.Intent;
import android.graphics.Paint;
import android.os.Bundle;
import android.util.Log;
import android.widget.RemoteViews;
import app.kestova.MainActivity;
import app.kestova.R;
import java.util.Calendar;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** What both widgets have in common: they show as many tasks as fit, and go on to the next day by themselves. */
abstract class DaysWidget extends AppWidgetProvider {
  /** Of a task's row and of the lines around them, in layout pixels at the usual size of texts. */
  static final int ROW = 24;
  /** Milliseconds that the new day may come late. */
  private static final long TOLERANCE = 600_000;

  /** As `res/xml` asks for it, in layout pixels. */
  abstract int usualHeight();

  /** `height` is that of the widget, in rows' pixels. */
  abstract RemoteViews draw(Context context, WidgetDays days, Calendar today, float height) throws JSONException;

  /** Whatever happened, be it a new size, a new day or another time zone: it is drawn anew. */
  @Override
  public void onReceive(Context context, Intent intent) {
    drawAll(context, Calendar.getInstance());
  }

  final void drawAll(Context context, Calendar now) {
    AppWidgetManager widgets = AppWidgetManager.getInstance(context);
    int[] ids = widgets.getAppWidgetIds(new ComponentName(context, getClass()));
    if (ids.length == 0) return;
    try {
      WidgetDays days = new WidgetDays(context);
      for (int id : ids) {
        Bundle size = widgets.getAppWidgetOptions(id);
        widgets.updateAppWidget(id, new RemoteViews(
            drawIn(context, days, now, heightOf(size, AppWidgetManager.OPTION_APPWIDGET_MIN_HEIGHT)),
            drawIn(context, days, now, heightOf(size, AppWidgetManager.OPTION_APPWIDGET_MAX_HEIGHT))));
      }
    } catch (JSONException error) {
      Log.e("Kestova", "A widget can't be drawn", error);
    }
    awaitMidnight(context, now);
  }

  /** Some launchers tell no size. */
  private int heightOf(Bundle size, String which) {
    int height = size.getInt(which);
    return height > 0 ? height : usualHeight();
  }

  private RemoteViews drawIn(Context context, WidgetDays days, Calendar now, int height) throws JSONException {
    float textScale = context.getResources().getConfiguration().fontScale;
    RemoteViews widget = draw(context, days, now, height / textScale);
    Intent window = new Intent(context, MainActivity.class);
    widget.setOnClickPendingIntent(R.id.widget, PendingIntent.getActivity(context, 0, window, PendingIntent.FLAG_IMMUTABLE));
    return widget;
  }

  /** A phone that sleeps isn't woken for it. */
  private void awaitMidnight(Context context, Calendar now) {
    Calendar midnight = WidgetDays.move(now, 1);
    for (int field : new int[] {Calendar.HOUR_OF_DAY, Calendar.MINUTE, Calendar.SECOND, Calendar.MILLISECOND}) midnight.set(field, 0);
    PendingIntent draw = PendingIntent.getBroadcast(context, 0, new Intent(context, getClass()), PendingIntent.FLAG_IMMUTABLE);
    AlarmManager alarms = (AlarmManager) context.getSystemService(Context.ALARM_SERVICE);
    alarms.setWindow(AlarmManager.RTC, midnight.getTimeInMillis(), TOLERANCE, draw);
  }

  /** A launcher that has drawn the widget before keeps what was added to it. */
  static void addTasks(Context context, RemoteViews to, JSONArray tasks, int count) throws JSONException {
    to.removeAllViews(R.id.tasks);
    for (int i = 0; i < Math.min(count, tasks.length()); i++) to.addView(R.id.tasks, drawTask(context, tasks.getJSONObject(i)));
  }

  private static RemoteViews drawTask(Context context, JSONObject task) {
    String mark = task.optString("mark");
    boolean isDone = mark.equals("finished") || mark.equals("abandoned");
    RemoteViews row = new RemoteViews(context.getPackageName(), isDone ? R.layout.widget_done_task : R.layout.widget_task);
    row.setImageViewResource(R.id.mark, imageOf(mark));
    row.setTextViewText(R.id.title, task.optString("title"));
    row.setTextViewText(R.id.time, task.optString("time"));
    if (mark.equals("finished")) row.setInt(R.id.title, "setPaintFlags", Paint.ANTI_ALIAS_FLAG | Paint.STRIKE_THRU_TEXT_FLAG);
    return row;
  }

  private static int imageOf(String mark) {
    switch (mark) {
      case "low": return R.drawable.mark_low;
      case "middle": return R.drawable.mark_middle;
      case "high": return R.drawable.mark_high;
      case "finished": return R.drawable.mark_finished;
      case "abandoned": return R.drawable.mark_abandoned;
      default: return R.drawable.mark_none;
    }
  }
}

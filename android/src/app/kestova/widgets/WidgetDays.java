package app.kestova.widgets;

import android.content.Context;
import android.content.SharedPreferences;
import java.text.SimpleDateFormat;
import java.util.Calendar;
import java.util.Locale;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** The tasks of the next weeks, as the page left them: its database is out of reach here. */
final class WidgetDays {
  private static final String WEEKDAYS = "日一二三四五六";

  private final JSONObject days;
  private final int weekStart;

  WidgetDays(Context context) throws JSONException {
    JSONObject content = new JSONObject(storage(context).getString("content", "{}"));
    days = content.has("days") ? content.getJSONObject("days") : new JSONObject();
    weekStart = content.optInt("weekStart", 1);
  }

  static void save(Context context, String content) {
    storage(context).edit().putString("content", content).apply();
  }

  private static SharedPreferences storage(Context context) {
    return context.getSharedPreferences("widgets", Context.MODE_PRIVATE);
  }

  /** Not of days that lie too far from the one on which the page was open last. */
  boolean know(Calendar day) {
    return days.has(format("yyyy-MM-dd", day));
  }

  JSONArray tasksOf(Calendar day) {
    JSONArray tasks = days.optJSONArray(format("yyyy-MM-dd", day));
    return tasks == null ? new JSONArray() : tasks;
  }

  /** The first day of the week that holds the day. */
  Calendar startOfWeek(Calendar day) {
    int weekday = day.get(Calendar.DAY_OF_WEEK) - Calendar.SUNDAY;
    return move(day, -((weekday - weekStart + 7) % 7));
  }

  static Calendar move(Calendar day, int days) {
    Calendar moved = (Calendar) day.clone();
    moved.add(Calendar.DAY_OF_MONTH, days);
    return moved;
  }

  static String weekday(Calendar day) {
    return "周" + WEEKDAYS.charAt(day.get(Calendar.DAY_OF_WEEK) - Calendar.SUNDAY);
  }

  static String format(String pattern, Calendar day) {
    return new SimpleDateFormat(pattern, Locale.ROOT).format(day.getTime());
  }

  static int finished(JSONArray tasks) {
    int finished = 0;
    for (int i = 0; i < tasks.length(); i++) {
      if (tasks.optJSONObject(i).optString("mark").equals("finished")) finished++;
    }
    return finished;
  }

  /** "2/6"; empty for a day without tasks. */
  static String count(JSONArray tasks) {
    return tasks.length() == 0 ? "" : finished(tasks) + "/" + tasks.length();
  }
}

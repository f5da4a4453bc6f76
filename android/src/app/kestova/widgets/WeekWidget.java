package app.kestova.widgets;

import android.content.Context;
import android.view.View;
import android.widget.RemoteViews;
import app.kestova.R;
import java.util.Calendar;
import org.json.JSONArray;
import org.json.JSONException;

/** This week on the home screen: a card for each day, as in the app, and one for how far the week has come. */
public final class WeekWidget extends DaysWidget {
  private static final int[] LINES = {R.id.line_1, R.id.line_2, R.id.line_3, R.id.line_4};
  /** Above and below the cards, in all. */
  private static final int GAPS = 36;
  /** The heading of a card and the space below its tasks. */
  private static final int REST = 28;

  @Override
  int usualHeight() {
    return 250;
  }

  @Override
  RemoteViews draw(Context context, WidgetDays days, Calendar today, float height) throws JSONException {
    RemoteViews widget = new RemoteViews(context.getPackageName(), R.layout.week_widget);
    int rows = Math.max(0, (int) (((height - GAPS) / LINES.length - REST) / ROW));
    Calendar first = days.startOfWeek(today);
    JSONArray all = new JSONArray();
    for (int line : LINES) widget.removeAllViews(line);
    for (int i = 0; i < 7; i++) {
      Calendar day = WidgetDays.move(first, i);
      JSONArray tasks = days.tasksOf(day);
      // A card has no room for clock times.
      for (int n = 0; n < tasks.length(); n++) all.put(tasks.getJSONObject(n).put("time", ""));
      boolean isToday = day.get(Calendar.DAY_OF_YEAR) == today.get(Calendar.DAY_OF_YEAR);
      RemoteViews card = new RemoteViews(context.getPackageName(), isToday ? R.layout.widget_today : R.layout.widget_day);
      card.setTextViewText(R.id.weekday, WidgetDays.weekday(day));
      card.setTextViewText(R.id.date, isToday ? "今天" : WidgetDays.format("MM.dd", day));
      card.setTextViewText(R.id.count, WidgetDays.count(tasks));
      addTasks(context, card, tasks, rows);
      widget.addView(LINES[i / 2], card);
    }
    RemoteViews sum = new RemoteViews(context.getPackageName(), R.layout.widget_sum);
    Calendar last = WidgetDays.move(first, 6);
    String span = WidgetDays.format("MM.dd", first) + "~" + WidgetDays.format("MM.dd", last);
    sum.setTextViewText(R.id.date, days.know(last) ? span : context.getString(R.string.unknown));
    sum.setTextViewText(R.id.count, WidgetDays.count(all));
    sum.setProgressBar(R.id.progress, all.length(), WidgetDays.finished(all), false);
    sum.setViewVisibility(R.id.progress, rows > 0 ? View.VISIBLE : View.GONE);
    widget.addView(LINES[3], sum);
    return widget;
  }
}

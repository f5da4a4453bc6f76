package app.kestova.widgets;

import android.content.Context;
import android.view.View;
import android.widget.RemoteViews;
import app.kestova.R;
import java.util.Calendar;
import org.json.JSONArray;
import org.json.JSONException;

/** Today's tasks on the home screen. */
public final class TodayWidget extends DaysWidget {
  /** The heading and the space around all. */
  private static final int REST = 56;

  @Override
  int usualHeight() {
    return 110;
  }

  @Override
  RemoteViews draw(Context context, WidgetDays days, Calendar today, float height) throws JSONException {
    JSONArray tasks = days.tasksOf(today);
    RemoteViews widget = new RemoteViews(context.getPackageName(), R.layout.today_widget);
    widget.setTextViewText(R.id.date, WidgetDays.format("MM月dd日 ", today) + WidgetDays.weekday(today));
    widget.setTextViewText(R.id.count, WidgetDays.count(tasks));
    widget.setViewVisibility(R.id.empty, tasks.length() == 0 ? View.VISIBLE : View.GONE);
    if (tasks.length() == 0) widget.setTextViewText(R.id.empty, context.getString(days.know(today) ? R.string.nothing_today : R.string.unknown));
    int rows = Math.max(1, (int) ((height - REST) / ROW));
    int left = tasks.length() > rows ? tasks.length() - rows + 1 : 0;
    addTasks(context, widget, tasks, tasks.length() - left);
    if (left > 0) {
      RemoteViews more = new RemoteViews(context.getPackageName(), R.layout.widget_more);
      more.setTextViewText(R.id.more, context.getString(R.string.more, left));
      widget.addView(R.id.tasks, more);
    }
    return widget;
  }
}

package app.kestova.widgets;

import static app.kestova.Check.expect;

import android.appwidget.AppWidgetManager;
import android.content.Context;
import java.text.SimpleDateFormat;
import java.util.Date;
import org.json.JSONArray;
import org.json.JSONObject;

public final class TodayWidgetTest {
  public static void main(String[] arguments) throws Exception {
    Context phone = new Context();
    String day = new SimpleDateFormat("yyyy-MM-dd").format(new Date());
    JSONArray tasks = new JSONArray("[{\"title\":\"买牛奶\",\"isDone\":true},{\"title\":\"交房租\"}]");
    TodayWidget.show(phone, new JSONObject().put(day, tasks).put("2001-01-01", new JSONArray("[{}]")));
    expect("the widget has today's tasks", "[✓ 买牛奶, ○ 交房租]", AppWidgetManager.drawn.texts.toString());
    TodayWidget.show(phone, new JSONObject());
    expect("or says that there are none", "[nothing_today]", AppWidgetManager.drawn.texts.toString());
  }
}

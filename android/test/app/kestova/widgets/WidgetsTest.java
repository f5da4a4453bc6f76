package app.kestova.widgets;

import static app.kestova.Check.expect;

import android.appwidget.AppWidgetManager;
import android.content.Context;
import java.util.Calendar;
import java.util.GregorianCalendar;
import org.json.JSONArray;
import org.json.JSONObject;

public final class WidgetsTest {
  private static final Context phone = new Context();
  /** A Saturday. */
  private static final Calendar NOW = new GregorianCalendar(2027, Calendar.JANUARY, 2, 21, 30);

  public static void main(String[] arguments) throws Exception {
    JSONObject days = new JSONObject()
        .put("2027-01-02", new JSONArray("[{title:买牛奶,time:'',mark:finished},{title:交房租,time:'18:30',mark:high}]"))
        .put("2027-01-03", new JSONArray("[{title:晨跑,time:'07:00',mark:none}]"))
        .put("2027-01-04", new JSONArray());
    new WidgetsBridge(phone).show(new JSONObject().put("weekStart", 1).put("days", days).toString());

    expect("today", "[01月02日 周六, 1/2, 买牛奶, (struck through), 交房租, 18:30]", drawToday(NOW));
    expect("the new day is waited for", new GregorianCalendar(2027, Calendar.JANUARY, 3).getTimeInMillis(), Context.alarms.quiet);
    expect("it comes while the app is closed", "[01月03日 周日, 0/1, 晨跑, 07:00]", drawToday(WidgetDays.move(NOW, 1)));
    expect("the week", "[周一, 12.28, 周二, 12.29, 周三, 12.30, 周四, 12.31, 周五, 01.01, "
        + "周六, 今天, 1/2, 买牛奶, (struck through), 交房租, 周日, 01.03, 0/1, 晨跑, 12.28~01.03, 1/3]", drawWeek(NOW));

    expect("a free day", "[01月04日 周一, nothing_today]", drawToday(WidgetDays.move(NOW, 2)));
    Calendar later = WidgetDays.move(NOW, 60);
    expect("a day that the app never told of is no free one", "[03月03日 周三, unknown]", drawToday(later));
    expect("nor is a week", "[周一, 03.01, 周二, 03.02, 周三, 今天, 周四, 03.04, 周五, 03.05, 周六, 03.06, 周日, 03.07, unknown]", drawWeek(later));

    AppWidgetManager.height = 0;
    expect("a launcher that tells no size", "[01月02日 周六, 1/2, 买牛奶, (struck through), 交房租, 18:30]", drawToday(NOW));
    AppWidgetManager.height = 80;
    expect("a low one tells how many are left out", "[01月02日 周六, 1/2, more]", drawToday(NOW));
    new WidgetsBridge(phone).show("{}");
    expect("nothing stays of an account that was left", "[01月02日 周六, unknown]", drawToday(NOW));
  }

  private static String drawToday(Calendar now) {
    new TodayWidget().drawAll(phone, now);
    return AppWidgetManager.drawn.get(1).texts.toString();
  }

  private static String drawWeek(Calendar now) {
    new WeekWidget().drawAll(phone, now);
    return AppWidgetManager.drawn.get(2).texts.toString();
  }
}

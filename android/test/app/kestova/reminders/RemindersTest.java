package app.kestova.reminders;

import static app.kestova.Check.expect;

import android.app.Notification;
import android.app.NotificationChannel;
import android.content.Context;
import android.os.Build;
import app.kestova.Check;
import java.util.TimeZone;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** Runs the very classes that go into the package, on a phone in memory (`test/stand-ins`). */
public final class RemindersTest {
  private static final long NEW_YEAR = 1767225600000L; // 2026-01-01 00:00 UTC
  private static final long MINUTE = 60_000;
  private static final long HOUR = 60 * MINUTE;
  private static final long DAY = 24 * HOUR;

  private static long now = NEW_YEAR;

  public static void main(String[] arguments) throws Exception {
    Context phone = new Context();
    Reminders reminders = new Reminders(phone, () -> now);
    Context.notifications.createNotificationChannel(new NotificationChannel("TaskReminder", "任务通知", 4));

    reminders.schedule(reminder("later", now + 60 * MINUTE));
    reminders.schedule(reminder("soon", now + 5 * MINUTE).put("isOngoing", true).put("isOnLockScreen", true).put("lightsUpScreen", true));
    expect("the alarm is set for the next one", now + 5 * MINUTE, Context.alarms.exact);
    reminders.schedule(reminder("later", now + 50 * MINUTE));
    expect("the same id replaces", 2, new JSONArray(reminders.pending()).length());
    Check.fails("a past one is refused", () -> reminders.schedule(reminder("past", now)));

    now += 5 * MINUTE;
    reminders.showDue();
    expect("what is due shows, and only that", "[soon]", standing());
    expect("the page learns what it was meant for", now, new JSONArray(reminders.shown()).getJSONObject(0).getLong("timestamp"));
    Notification shown = Context.notifications.shown.get("soon");
    expect("locked, it can be read and stays", "1 true", shown.visibility + " " + shown.isOngoing);
    expect("the screen is lit", 1, Context.power.timesLit);
    String press = shown.pressed.intent.extras.get(Reminders.PRESSED);
    expect("a press brings the data along", "T1", new JSONObject(press).getJSONObject("data").getString("_id"));
    expect("the alarm moves on", NEW_YEAR + 50 * MINUTE, Context.alarms.exact);

    Context.alarms.exact = 0; // a restart of the phone
    reminders.showDue();
    expect("a restart sets the alarm again", NEW_YEAR + 50 * MINUTE, Context.alarms.exact);

    Context.alarms.isExactAllowed = false;
    reminders.showDue();
    expect("without the permission it rings about that time", NEW_YEAR + 50 * MINUTE, Context.alarms.inexact);
    Context.alarms.isExactAllowed = true;

    reminders.schedule(reminder("soon", now + 70 * MINUTE));
    expect("a new time takes the place of what shows", "[]", standing());
    reminders.cancel("soon");
    reminders.cancel("later");
    expect("cancelling removes shown ones too", "[] [] 0",
        Context.notifications.shown.keySet() + " " + reminders.pending() + " " + Context.alarms.exact);

    String late = ReminderBook.textOf(reminder("late", NEW_YEAR), NEW_YEAR + 10 * MINUTE);
    expect("a late one says when it was meant", "交房租\n提醒时间：01月01日 08:00", late);

    for (int version : new int[] {34, 30}) {
      Build.VERSION.SDK_INT = version;
      expect("a daily one that nobody touches goes on ringing on Android " + version, 100, ringDaily(reminders, 100));
      expect("the latest ones stand", 20, Context.notifications.shown.size());
      reminders.cancelAll();
    }

    reminders.schedule(reminder("other", now + DAY));
    for (int day = 1; day <= 4; day++) reminders.schedule(reminder("day" + day, now + day * DAY).put("series", "S1"));
    now += 3 * DAY;
    reminders.showDue();
    expect("of a series that was missed for days the last one rings", "[day3, other]", standing());
    expect("and the next one in time", now + DAY, Context.alarms.exact);
    reminders.cancelAll();

    TimeZone home = TimeZone.getDefault();
    now = NEW_YEAR;
    reminders.schedule(reminder("wholeDay", NEW_YEAR + DAY).put("clock", "2026-01-02 08:00"));
    reminders.schedule(reminder("flight", NEW_YEAR + 2 * DAY));
    TimeZone.setDefault(TimeZone.getTimeZone("Europe/Paris"));
    reminders.followClocks();
    reminders.showDue();
    expect("abroad a whole day rings by the clocks there", NEW_YEAR + DAY + 7 * HOUR, Context.alarms.exact);
    now += DAY + 7 * HOUR;
    reminders.showDue();
    expect("and all else at its instant", "[wholeDay] " + (NEW_YEAR + 2 * DAY), standing() + " " + Context.alarms.exact);
    TimeZone.setDefault(home);
  }

  private static String standing() {
    return Context.notifications.shown.keySet().toString();
  }

  /** On how many of these days it rang. */
  private static int ringDaily(Reminders reminders, int days) throws JSONException {
    int rings = 0;
    for (int day = 1; day <= days; day++) {
      now += DAY;
      String id = "day" + day;
      reminders.schedule(reminder(id, now + MINUTE).put("series", "S1"));
      now += MINUTE;
      reminders.showDue();
      if (Context.notifications.shown.containsKey(id)) rings++;
    }
    return rings;
  }

  private static JSONObject reminder(String id, long time) throws JSONException {
    return new JSONObject().put("id", id).put("title", "Kestova").put("body", "交房租").put("channelId", "TaskReminder")
        .put("timestamp", time).put("data", new JSONObject().put("type", "TASK").put("_id", "T1"));
  }
}

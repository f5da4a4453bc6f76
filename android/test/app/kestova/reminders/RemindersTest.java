package app.kestova.reminders;

import static app.kestova.Check.expect;

import android.app.NotificationChannel;
import android.content.Context;
import app.kestova.Check;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** Runs the very classes that go into the package, on a phone in memory (`test/android`). */
public final class RemindersTest {
  public static void main(String[] arguments) throws Exception {
    Context phone = new Context();
    Reminders reminders = new Reminders(phone);
    Context.notifications.createNotificationChannel(new NotificationChannel("TaskReminder", "任务通知", 4));
    long now = System.currentTimeMillis();

    reminders.schedule(reminder("later", now + 60_000));
    reminders.schedule(reminder("soon", now + 300));
    expect("the alarm is set for the next one", now + 300, Context.alarms.exact);
    reminders.schedule(reminder("later", now + 50_000));
    expect("the same id replaces", 2, new JSONArray(reminders.pending()).length());
    Check.fails("a past one is refused", () -> reminders.schedule(reminder("past", now - 1)));

    Thread.sleep(400);
    new AlarmReceiver().onReceive(phone, null);
    expect("what is due shows, and only that", "[soon]", Context.notifications.shown.keySet().toString());
    String press = Context.notifications.shown.get("soon").pressed.intent.extras.get(Reminders.PRESSED);
    expect("a press brings the data along", "T1", new JSONObject(press).getJSONObject("data").getString("_id"));
    expect("the alarm moves on", now + 50_000, Context.alarms.exact);

    Context.alarms.exact = 0; // a restart of the phone
    new AlarmReceiver().onReceive(phone, null);
    expect("a restart sets the alarm again", now + 50_000, Context.alarms.exact);

    Context.alarms.isExactAllowed = false;
    new AlarmReceiver().onReceive(phone, null);
    expect("without the permission it rings about that time", now + 50_000, Context.alarms.inexact);
    Context.alarms.isExactAllowed = true;

    reminders.cancel("soon");
    reminders.cancel("later");
    expect("cancelling removes shown ones too", "[] [] 0",
        Context.notifications.shown.keySet() + " " + reminders.pending() + " " + Context.alarms.exact);

    long newYear = 1767225600000L; // 2026-01-01 00:00 UTC
    String late = ReminderBook.textOf(reminder("late", newYear), newYear + 600_000);
    expect("a late one says when it was meant", "交房租\n提醒时间：01月01日 08:00", late);
  }

  private static JSONObject reminder(String id, long time) throws JSONException {
    return new JSONObject().put("id", id).put("title", "Kestova").put("body", "交房租").put("channelId", "TaskReminder")
        .put("timestamp", time).put("data", new JSONObject().put("type", "TASK").put("_id", "T1"));
  }
}

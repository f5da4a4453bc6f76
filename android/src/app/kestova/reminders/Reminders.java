package app.kestova.reminders;

import android.app.AlarmManager;
import android.app.Notification;
import android.app.NotificationManager;
import android.app.PendingIntent;
import android.content.Context;
import android.content.Intent;
import android.content.SharedPreferences;
import android.net.Uri;
import android.os.Build;
import android.util.Log;
import app.kestova.MainActivity;
import app.kestova.R;
import org.json.JSONException;
import org.json.JSONObject;

/**
 * Rings at the exact time, also while the app is closed. The system holds one alarm, for the next reminder: it allows 500 to an app,
 * and forgets all of them when the phone restarts or the app is updated.
 */
public final class Reminders {
  /** Of an intent that a pressed notification sends to the window: the reminder, as the page described it. */
  public static final String PRESSED = "pressed";

  /** Epoch milliseconds. */
  interface Clock {
    long now();
  }

  private final Context context;
  private final Clock clock;
  private final SharedPreferences storage;
  private final NotificationManager notifications;

  Reminders(Context context) {
    this(context, System::currentTimeMillis);
  }

  Reminders(Context context, Clock clock) {
    this.context = context;
    this.clock = clock;
    storage = context.getSharedPreferences("reminders", Context.MODE_PRIVATE);
    notifications = (NotificationManager) context.getSystemService(Context.NOTIFICATION_SERVICE);
  }

  /** The page and the alarm come on different threads. */
  private interface Change {
    void apply(ReminderBook book) throws JSONException;
  }

  private void change(Change change) throws JSONException {
    synchronized (Reminders.class) {
      ReminderBook book = new ReminderBook(storage.getString("pending", "[]"));
      change.apply(book);
      storage.edit().putString("pending", book.toString()).apply();
      setAlarm(book.next());
    }
  }

  void schedule(JSONObject reminder) throws JSONException {
    change(book -> book.put(reminder, clock.now()));
  }

  String pending() {
    return storage.getString("pending", "[]");
  }

  /** Pending and shown ones. */
  void cancel(String id) throws JSONException {
    change(book -> book.remove(id));
    notifications.cancel(id, 0);
  }

  void cancelAll() throws JSONException {
    change(ReminderBook::clear);
    notifications.cancelAll();
  }

  void showDue() throws JSONException {
    long now = clock.now();
    change(book -> {
      for (JSONObject reminder : book.takeDue(now)) {
        try {
          notifications.notify(reminder.optString("id"), 0, describe(reminder, now));
        } catch (RuntimeException error) {
          Log.e("Kestova", "A reminder was not shown", error); // the others must not wait for it
        }
      }
    });
  }

  private Notification describe(JSONObject reminder, long now) {
    String text = ReminderBook.textOf(reminder, now);
    return new Notification.Builder(context, reminder.optString("channelId"))
        .setSmallIcon(R.drawable.calendar)
        .setColor(context.getColor(R.color.brand))
        .setContentTitle(reminder.optString("title"))
        .setContentText(text)
        .setStyle(new Notification.BigTextStyle().bigText(text))
        .setWhen(reminder.optLong("timestamp"))
        .setShowWhen(true)
        .setAutoCancel(true)
        .setCategory(Notification.CATEGORY_REMINDER)
        .setContentIntent(openApp(reminder))
        .build();
  }

  private PendingIntent openApp(JSONObject reminder) {
    Intent intent = new Intent(context, MainActivity.class).putExtra(PRESSED, reminder.toString());
    // Intents that differ in nothing but their extras are one and the same to the system.
    intent.setData(Uri.fromParts("reminder", reminder.optString("id"), null));
    return PendingIntent.getActivity(context, 0, intent, PendingIntent.FLAG_UPDATE_CURRENT | PendingIntent.FLAG_IMMUTABLE);
  }

  private void setAlarm(long time) {
    AlarmManager alarms = (AlarmManager) context.getSystemService(Context.ALARM_SERVICE);
    Intent intent = new Intent(context, AlarmReceiver.class);
    PendingIntent ring = PendingIntent.getBroadcast(context, 0, intent, PendingIntent.FLAG_IMMUTABLE);
    if (time == 0) {
      alarms.cancel(ring);
    } else if (Build.VERSION.SDK_INT < 31 || alarms.canScheduleExactAlarms()) {
      // The only kind that a sleeping phone never puts off; it shows as the next alarm on the lock screen.
      Intent window = new Intent(context, MainActivity.class);
      PendingIntent show = PendingIntent.getActivity(context, 0, window, PendingIntent.FLAG_IMMUTABLE);
      alarms.setAlarmClock(new AlarmManager.AlarmClockInfo(time, show), ring);
    } else {
      alarms.setAndAllowWhileIdle(AlarmManager.RTC_WAKEUP, time, ring);
    }
  }
}

package app.kestova.reminders;

import android.app.AlarmManager;
import android.app.Notification;
import android.app.NotificationManager;
import android.app.PendingIntent;
import android.content.Context;
import android.content.Intent;
import android.net.Uri;
import android.os.Build;
import android.os.PowerManager;
import android.service.notification.StatusBarNotification;
import android.util.Log;
import app.kestova.MainActivity;
import app.kestova.R;
import java.text.ParseException;
import java.util.ArrayList;
import java.util.Collections;
import java.util.List;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/**
 * Rings at the exact time, also while the app is closed. The system holds one alarm, for the next reminder: it allows 500 to an app,
 * and forgets all of them when the phone restarts or the app is updated.
 */
public final class Reminders {
  /** The name by which a pressed notification opens the window, and that of what it brings: the reminder, as the page described it. */
  public static final String PRESSED = "app.kestova.PressedReminder";

  /** Epoch milliseconds. */
  interface Clock {
    long now();
  }

  /** Android shows 50 notifications of an app, 25 in its versions 10 and 11, and drops every further one for good. */
  private static final int MOST_STANDING = 20;

  /** Milliseconds for which the screen stays lit. */
  private static final long LIT = 5000;

  private final Context context;
  private final Clock clock;
  private final ReminderBook book;
  private final NotificationManager notifications;

  Reminders(Context context) {
    this(context, System::currentTimeMillis);
  }

  Reminders(Context context, Clock clock) {
    this.context = context;
    this.clock = clock;
    book = new ReminderBook(context.getSharedPreferences("reminders", Context.MODE_PRIVATE));
    notifications = (NotificationManager) context.getSystemService(Context.NOTIFICATION_SERVICE);
  }

  private interface Change {
    void apply() throws JSONException;
  }

  /** The page and the alarm come on different threads. */
  private void change(Change change) throws JSONException {
    synchronized (Reminders.class) {
      long before = book.next();
      change.apply();
      long next = book.next();
      if (next != before) setAlarm(next);
    }
  }

  /** One that still stands there under the same id is for a time that no longer holds. */
  void schedule(JSONObject reminder) throws JSONException {
    change(() -> {
      book.put(reminder, clock.now());
      notifications.cancel(reminder.getString("id"), 0);
    });
  }

  /** A JSON list. */
  String pending() {
    return book.all();
  }

  /** A JSON list: the id of each, and the time that it was meant for. */
  String shown() throws JSONException {
    JSONArray list = new JSONArray();
    for (StatusBarNotification shown : standing()) {
      list.put(new JSONObject().put("id", shown.getTag()).put("timestamp", shown.getNotification().when));
    }
    return list.toString();
  }

  /** The oldest first. Above several of them the system puts one of its own, which has another number. */
  private List<StatusBarNotification> standing() {
    List<StatusBarNotification> standing = new ArrayList<>();
    for (StatusBarNotification shown : notifications.getActiveNotifications()) {
      if (shown.getId() == 0) standing.add(shown);
    }
    Collections.sort(standing, (one, other) -> Long.compare(one.getNotification().when, other.getNotification().when));
    return standing;
  }

  /** Pending and shown ones. */
  void cancel(String id) throws JSONException {
    change(() -> {
      book.remove(id);
      notifications.cancel(id, 0);
    });
  }

  void cancelAll() throws JSONException {
    change(() -> {
      book.clear();
      notifications.cancelAll();
    });
  }

  /** After a journey. What the clocks there have passed already rings with the next `showDue`. */
  void followClocks() throws JSONException, ParseException {
    synchronized (Reminders.class) {
      book.followClocks();
    }
  }

  /** Sets the alarm in any case: the system may have forgotten it. */
  void showDue() throws JSONException {
    long now = clock.now();
    boolean isLit = false;
    synchronized (Reminders.class) {
      List<JSONObject> due = book.due(now);
      makeRoom(due.size());
      for (JSONObject reminder : due) {
        try {
          notifications.notify(reminder.getString("id"), 0, describe(reminder, now));
          isLit |= reminder.optBoolean("lightsUpScreen");
        } catch (RuntimeException error) {
          Log.e("Kestova", "A reminder was not shown", error); // the others must not wait for it
        }
      }
      book.removeDue(now);
      setAlarm(book.next());
    }
    if (isLit) lightUpScreen();
  }

  /** Withdraws the oldest that stand. All before the first new one comes, since the system takes a moment for it. */
  private void makeRoom(int count) {
    List<StatusBarNotification> standing = standing();
    int surplus = Math.min(standing.size(), standing.size() + count - MOST_STANDING);
    for (int i = 0; i < surplus; i++) notifications.cancel(standing.get(i).getTag(), 0);
  }

  /** Notifications can't ask for this themselves. The kind of lock is an old one, and the only one that switches a screen on. */
  @SuppressWarnings("deprecation")
  private void lightUpScreen() {
    PowerManager power = (PowerManager) context.getSystemService(Context.POWER_SERVICE);
    int kind = PowerManager.SCREEN_BRIGHT_WAKE_LOCK | PowerManager.ACQUIRE_CAUSES_WAKEUP;
    power.newWakeLock(kind, "kestova:reminder").acquire(LIT);
  }

  private Notification describe(JSONObject reminder, long now) {
    String text = ReminderBook.textOf(reminder, now);
    // The system lets only its users say so for a whole channel.
    boolean isPublic = reminder.optBoolean("isOnLockScreen");
    return new Notification.Builder(context, reminder.optString("channelId"))
        .setSmallIcon(R.drawable.calendar)
        .setColor(context.getColor(R.color.brand))
        .setContentTitle(reminder.optString("title"))
        .setContentText(text)
        .setStyle(new Notification.BigTextStyle().bigText(text))
        .setWhen(reminder.optLong("timestamp"))
        .setShowWhen(true)
        .setAutoCancel(true)
        .setOngoing(reminder.optBoolean("isOngoing"))
        .setVisibility(isPublic ? Notification.VISIBILITY_PUBLIC : Notification.VISIBILITY_PRIVATE)
        .setCategory(Notification.CATEGORY_REMINDER)
        .setContentIntent(openApp(reminder))
        .build();
  }

  private PendingIntent openApp(JSONObject reminder) {
    Intent intent = new Intent().setClassName(context, PRESSED).putExtra(PRESSED, reminder.toString());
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

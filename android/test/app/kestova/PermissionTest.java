package app.kestova;

import static app.kestova.Check.expect;

import android.app.Activity;
import android.app.NotificationChannel;
import android.content.Context;
import android.webkit.WebView;
import app.kestova.reminders.RemindersBridge;

/** Whether reminders get through, as the page is told. */
public final class PermissionTest {
  public static void main(String[] arguments) {
    Activity.isWilling = false;
    RemindersBridge bridge = start();
    expect("at first the user is to be asked", "undecided", bridge.permission());
    bridge.askPermission();
    expect("once", "denied", bridge.permission());
    expect("who left the question open is asked again after the next start", "undecided", start().permission());
    Activity.hasRefusedOnce = true;
    expect("who said no isn't", "denied", start().permission());

    Activity.hasPermission = true;
    setImportance(4);
    expect("a yes counts", "granted", start().permission());
    setImportance(0);
    expect("until the reminders are switched off, as each of them offers it", "denied", start().permission());
  }

  private static RemindersBridge start() {
    new MainActivity().onCreate(null);
    return (RemindersBridge) WebView.bridges.get("kestovaReminders");
  }

  private static void setImportance(int importance) {
    Context.notifications.deleteNotificationChannel("TaskReminder");
    Context.notifications.createNotificationChannel(new NotificationChannel("TaskReminder", "任务通知", importance));
  }
}

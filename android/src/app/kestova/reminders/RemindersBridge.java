package app.kestova.reminders;

import android.app.NotificationChannel;
import android.app.NotificationManager;
import android.content.Context;
import android.content.pm.PackageManager;
import android.database.Cursor;
import android.graphics.Color;
import android.media.AudioAttributes;
import android.media.RingtoneManager;
import android.net.Uri;
import android.os.Build;
import android.webkit.JavascriptInterface;
import app.kestova.MainActivity;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** What the page calls as `kestovaReminders`. */
public final class RemindersBridge {
  private static final String NOTIFY = "android.permission.POST_NOTIFICATIONS";

  private final MainActivity window;
  private final Reminders reminders;
  private final NotificationManager notifications;
  /** Since the app's start. Whoever leaves the question open will hear it again, but not with every reminder. */
  private boolean wasAsked;

  public RemindersBridge(MainActivity window) {
    this.window = window;
    reminders = new Reminders(window);
    notifications = (NotificationManager) window.getSystemService(Context.NOTIFICATION_SERVICE);
  }

  @JavascriptInterface
  public String permission() {
    boolean isAllowed = Build.VERSION.SDK_INT < 33 || window.checkSelfPermission(NOTIFY) == PackageManager.PERMISSION_GRANTED;
    if (isAllowed) return notifications.areNotificationsEnabled() && !isChannelOff() ? "granted" : "denied";
    return wasAsked || window.shouldShowRequestPermissionRationale(NOTIFY) ? "denied" : "undecided";
  }

  /** A long press on a notification offers it. The app as a whole stays allowed then. */
  private boolean isChannelOff() {
    for (NotificationChannel channel : notifications.getNotificationChannels()) {
      if (channel.getImportance() == NotificationManager.IMPORTANCE_NONE) return true;
    }
    return false;
  }

  /** The event "kestova-permission" follows, once the user has answered. */
  @JavascriptInterface
  public void askPermission() {
    wasAsked = true;
    window.askPermission(NOTIFY);
  }

  @JavascriptInterface
  public String alarmSounds() {
    RingtoneManager ringtones = new RingtoneManager(window.getApplicationContext());
    ringtones.setType(RingtoneManager.TYPE_ALARM);
    JSONArray addresses = new JSONArray();
    try (Cursor cursor = ringtones.getCursor()) {
      while (cursor.moveToNext()) addresses.put(ringtones.getRingtoneUri(cursor.getPosition()).toString());
    }
    return addresses.toString();
  }

  /** A channel that exists keeps all but its name: the rest belongs to the user. */
  @JavascriptInterface
  public void createChannel(String json) throws JSONException {
    JSONObject wish = new JSONObject(json);
    boolean isHigh = wish.optString("importance").equals("high");
    int importance = isHigh ? NotificationManager.IMPORTANCE_HIGH : NotificationManager.IMPORTANCE_DEFAULT;
    NotificationChannel channel = new NotificationChannel(wish.getString("id"), wish.getString("name"), importance);
    String sound = wish.optString("sound");
    if (!sound.isEmpty()) {
      channel.setSound(Uri.parse(sound), new AudioAttributes.Builder().setUsage(AudioAttributes.USAGE_NOTIFICATION_EVENT).build());
    }
    JSONArray vibration = wish.optJSONArray("vibrationPattern");
    if (vibration != null) {
      long[] pattern = new long[vibration.length()];
      for (int i = 0; i < pattern.length; i++) pattern[i] = vibration.getLong(i);
      channel.setVibrationPattern(pattern);
    }
    if (wish.has("lightColor")) {
      channel.enableLights(true);
      channel.setLightColor(Color.parseColor(wish.getString("lightColor")));
    }
    notifications.createNotificationChannel(channel);
  }

  @JavascriptInterface
  public void schedule(String json) throws JSONException {
    reminders.schedule(new JSONObject(json));
  }

  @JavascriptInterface
  public String pending() {
    return reminders.pending();
  }

  @JavascriptInterface
  public String shown() throws JSONException {
    return reminders.shown();
  }

  @JavascriptInterface
  public void cancel(String id) throws JSONException {
    reminders.cancel(id);
  }

  /** Presses too that the page has not heard of. */
  @JavascriptInterface
  public void cancelAll() throws JSONException {
    reminders.cancelAll();
    window.presses.take();
  }

  /** A list of texts, each a reminder as `schedule` got it. "kestova-press" tells of new ones. */
  @JavascriptInterface
  public String takePresses() {
    return window.presses.take();
  }
}

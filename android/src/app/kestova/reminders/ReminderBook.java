package app.kestova.reminders;

import android.content.SharedPreferences;
import java.text.ParseException;
import java.text.SimpleDateFormat;
import java.util.ArrayList;
import java.util.Calendar;
import java.util.Collection;
import java.util.Collections;
import java.util.HashSet;
import java.util.List;
import java.util.Locale;
import java.util.Map;
import java.util.Set;
import org.json.JSONException;
import org.json.JSONObject;

/**
 * The reminders that are still to ring, each as the page described it. There may be a thousand, and each change has to be quick: so
 * every reminder is an entry of its own, with its time before the description.
 */
final class ReminderBook {
  /** Milliseconds. A phone that sleeps may ring a little late; that isn't worth a word. */
  private static final long TOLERANCE = 120_000;

  private final SharedPreferences storage;

  ReminderBook(SharedPreferences storage) {
    this.storage = storage;
  }

  /** Replaces the reminder with the same id. */
  void put(JSONObject reminder, long now) throws JSONException {
    String id = reminder.getString("id");
    if (reminder.getLong("timestamp") <= now) throw new IllegalArgumentException("The notification \"" + id + "\" lies in the past.");
    write(reminder);
  }

  private void write(JSONObject reminder) throws JSONException {
    storage.edit().putString(reminder.getString("id"), reminder.getLong("timestamp") + " " + reminder).apply();
  }

  /** In another time zone the clocks show the time of a reminder earlier or later. */
  void followClocks() throws JSONException, ParseException {
    SimpleDateFormat clocks = new SimpleDateFormat("yyyy-MM-dd HH:mm", Locale.ROOT);
    for (String entry : new ArrayList<>(entries())) {
      JSONObject reminder = new JSONObject(describedIn(entry));
      if (reminder.has("clock")) write(reminder.put("timestamp", clocks.parse(reminder.getString("clock")).getTime()));
    }
  }

  void remove(String id) {
    storage.edit().remove(id).apply();
  }

  void clear() {
    storage.edit().clear().apply();
  }

  /** The latest first, and of a series that one alone: the phone may have been off for days. */
  List<JSONObject> due(long now) throws JSONException {
    List<String> entries = new ArrayList<>(entries());
    Collections.sort(entries, (one, other) -> Long.compare(timeOf(other), timeOf(one)));
    List<JSONObject> due = new ArrayList<>();
    Set<String> series = new HashSet<>();
    for (String entry : entries) {
      if (timeOf(entry) > now) continue;
      JSONObject reminder = new JSONObject(describedIn(entry));
      if (series.add(reminder.optString("series", reminder.getString("id")))) due.add(reminder);
    }
    return due;
  }

  void removeDue(long now) {
    SharedPreferences.Editor editor = storage.edit();
    for (Map.Entry<String, ?> entry : storage.getAll().entrySet()) {
      if (timeOf((String) entry.getValue()) <= now) editor.remove(entry.getKey());
    }
    editor.apply();
  }

  /** When the next one rings, epoch milliseconds; 0: none is left. */
  long next() {
    long next = 0;
    for (String entry : entries()) {
      long time = timeOf(entry);
      if (next == 0 || time < next) next = time;
    }
    return next;
  }

  /** A JSON list. */
  String all() {
    StringBuilder list = new StringBuilder("[");
    for (String entry : entries()) list.append(list.length() > 1 ? "," : "").append(describedIn(entry));
    return list.append(']').toString();
  }

  @SuppressWarnings("unchecked")
  private Collection<String> entries() {
    return (Collection<String>) storage.getAll().values();
  }

  private static long timeOf(String entry) {
    return Long.parseLong(entry.substring(0, entry.indexOf(' ')));
  }

  private static String describedIn(String entry) {
    return entry.substring(entry.indexOf(' ') + 1);
  }

  /** A reminder that comes late, because the phone was off, says when it was meant to come. */
  static String textOf(JSONObject reminder, long now) {
    String body = reminder.optString("body");
    long time = reminder.optLong("timestamp");
    if (now - time < TOLERANCE) return body;
    Calendar meant = Calendar.getInstance();
    meant.setTimeInMillis(time);
    return String.format(Locale.ROOT, "%s\n提醒时间：%02d月%02d日 %02d:%02d", body, meant.get(Calendar.MONTH) + 1,
        meant.get(Calendar.DAY_OF_MONTH), meant.get(Calendar.HOUR_OF_DAY), meant.get(Calendar.MINUTE));
  }
}

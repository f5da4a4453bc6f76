package app.kestova.reminders;

import java.util.ArrayList;
import java.util.Calendar;
import java.util.LinkedHashMap;
import java.util.List;
import java.util.Locale;
import java.util.Map;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** The reminders that are still to ring, each as the page described it. It knows no Android, so tests run anywhere. */
final class ReminderBook {
  /** Milliseconds. A phone that sleeps may ring a little late; that isn't worth a word. */
  private static final long TOLERANCE = 120_000;

  private final Map<String, JSONObject> pending = new LinkedHashMap<>();

  ReminderBook(String saved) throws JSONException {
    JSONArray reminders = new JSONArray(saved);
    for (int i = 0; i < reminders.length(); i++) {
      JSONObject reminder = reminders.getJSONObject(i);
      pending.put(reminder.getString("id"), reminder);
    }
  }

  /** Replaces the reminder with the same id. */
  void put(JSONObject reminder, long now) throws JSONException {
    String id = reminder.getString("id");
    if (reminder.getLong("timestamp") <= now) {
      throw new IllegalArgumentException("The notification \"" + id + "\" lies in the past.");
    }
    pending.put(id, reminder);
  }

  void remove(String id) {
    pending.remove(id);
  }

  void clear() {
    pending.clear();
  }

  List<JSONObject> takeDue(long now) {
    List<JSONObject> due = new ArrayList<>();
    for (JSONObject reminder : pending.values()) {
      if (reminder.optLong("timestamp") <= now) due.add(reminder);
    }
    pending.values().removeAll(due);
    return due;
  }

  /** When the next one rings, epoch milliseconds; 0: none is left. */
  long next() {
    long next = 0;
    for (JSONObject reminder : pending.values()) {
      long time = reminder.optLong("timestamp");
      if (next == 0 || time < next) next = time;
    }
    return next;
  }

  /** What the constructor reads. */
  @Override
  public String toString() {
    return new JSONArray(pending.values()).toString();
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

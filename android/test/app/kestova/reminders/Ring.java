package app.kestova.reminders;

import android.content.Context;
import org.json.JSONException;

/** The system's alarm, at any time that a test wants. */
public final class Ring {
  public static void at(Context phone, long time) throws JSONException {
    new Reminders(phone, () -> time).showDue();
  }
}

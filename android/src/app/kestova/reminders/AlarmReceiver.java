package app.kestova.reminders;

import android.content.BroadcastReceiver;
import android.content.Context;
import android.content.Intent;
import android.util.Log;
import java.text.ParseException;
import org.json.JSONException;

/** Called when a reminder is due, and whenever the system has forgotten the alarm: after a restart, an update, a change of the clock. */
public final class AlarmReceiver extends BroadcastReceiver {
  @Override
  public void onReceive(Context context, Intent intent) {
    Reminders reminders = new Reminders(context);
    try {
      // At any time: a phone that was off, or an app that was stopped, hears nothing of a journey.
      reminders.followClocks();
      reminders.showDue();
    } catch (JSONException | ParseException error) {
      Log.e("Kestova", "The reminders can't be read", error);
    }
  }
}

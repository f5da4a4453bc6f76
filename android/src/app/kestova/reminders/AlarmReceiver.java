package app.kestova.reminders;

import android.content.BroadcastReceiver;
import android.content.Context;
import android.content.Intent;
import android.util.Log;
import org.json.JSONException;

/** Called when a reminder is due, and whenever the system has forgotten the alarm: after a restart, an update, a change of the clock. */
public final class AlarmReceiver extends BroadcastReceiver {
  @Override
  public void onReceive(Context context, Intent intent) {
    try {
      new Reminders(context).showDue();
    } catch (JSONException error) {
      Log.e("Kestova", "The reminders can't be read", error);
    }
  }
}

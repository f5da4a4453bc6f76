package android.os;

public class PowerManager {
  public static final int SCREEN_BRIGHT_WAKE_LOCK = 10;
  public static final int ACQUIRE_CAUSES_WAKEUP = 0x10000000;
  public int timesLit;
  public class WakeLock {
    public void acquire(long time) { timesLit++; }
  }
  public WakeLock newWakeLock(int kind, String name) { return new WakeLock(); }
}

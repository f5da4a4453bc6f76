package android.os;

import java.util.HashMap;
import java.util.Map;

public class Bundle {
  private final Map<String, Integer> numbers = new HashMap<>();
  public void putInt(String key, int number) { numbers.put(key, number); }
  public int getInt(String key) { return numbers.getOrDefault(key, 0); }
}

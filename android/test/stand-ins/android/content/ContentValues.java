package android.content;

import java.util.HashMap;
import java.util.Map;

public final class ContentValues {
  final Map<String, Object> values = new HashMap<>();
  public void put(String name, String value) { values.put(name, value); }
  public void put(String name, Integer value) { values.put(name, value); }
}

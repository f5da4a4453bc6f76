package app.kestova;

import java.util.ArrayList;
import java.util.List;
import org.json.JSONArray;

/** Texts that came from outside and wait until the page asks for them. */
public final class Mailbox {
  private final List<String> waiting = new ArrayList<>();

  synchronized void add(String text) {
    waiting.add(text);
  }

  /** A JSON list. The next call gives only newer ones. */
  public synchronized String take() {
    String taken = new JSONArray(waiting).toString();
    waiting.clear();
    return taken;
  }
}

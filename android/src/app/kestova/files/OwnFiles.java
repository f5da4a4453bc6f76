package app.kestova.files;

import java.io.File;
import java.io.FileInputStream;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.util.HashMap;
import java.util.Map;

/**
 * The users' databases, in files that belong to the app: the page's own storage may be cleared when the phone runs out of space.
 * A request has no body here, so the page first hands over the text, then asks for the writing and waits for the answer.
 */
public final class OwnFiles {
  private final File folder;
  private final Map<String, String> handedOver = new HashMap<>();

  public OwnFiles(File folder) {
    this.folder = folder;
  }

  synchronized void handOver(String number, String text) {
    handedOver.put(number, text);
  }

  /** Once this returns, the text survives a crash of the phone. */
  public synchronized void append(String name, String number) throws IOException {
    String text = handedOver.remove(number);
    if (text == null) throw new IOException("Nothing was handed over as " + number);
    try (FileOutputStream file = new FileOutputStream(find(name), true)) {
      // The line break comes first: whatever an earlier crash has cut off then stands alone.
      file.write(("\n" + text).getBytes("utf-8"));
      file.getFD().sync();
    }
  }

  public InputStream read(String name) throws IOException {
    return new FileInputStream(find(name));
  }

  private File find(String name) throws IOException {
    if (!name.matches("\\w[\\w.-]*")) throw new IOException("No name of a file: " + name);
    return new File(folder, name);
  }
}

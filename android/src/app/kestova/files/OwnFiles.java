package app.kestova.files;

import android.system.ErrnoException;
import android.system.Os;
import android.system.OsConstants;
import java.io.ByteArrayInputStream;
import java.io.ByteArrayOutputStream;
import java.io.File;
import java.io.FileDescriptor;
import java.io.FileInputStream;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.util.Map;
import java.util.concurrent.ConcurrentHashMap;

/**
 * Everything that users have, in files that belong to the app: the page's own storage may be cleared when the phone runs out of space.
 * A request has no body here, so the page first hands over the content, then asks for the writing and waits for the answer.
 */
public final class OwnFiles {
  /** The one file that lies encrypted. */
  private static final String SECRETS = "secrets";

  private final File folder;
  /** Beside the folder: what a crash leaves there was never confirmed, and the next write covers it. */
  private final File unfinished;
  private final Map<String, ByteArrayOutputStream> handedOver = new ConcurrentHashMap<>();

  public OwnFiles(File filesOfTheApp) {
    folder = new File(filesOfTheApp, "own");
    unfinished = new File(filesOfTheApp, "unfinished");
  }

  public File find(String path) {
    for (String part : path.split("/", -1)) {
      if (part.isEmpty() || part.equals(".") || part.equals("..")) throw new IllegalArgumentException("No path of a file: " + path);
    }
    return new File(folder, path);
  }

  /** Adds to what is known by that name. Never waits for the disk, because the page waits for this. */
  void handOver(String name, byte[] piece) {
    ByteArrayOutputStream content = handedOver.get(name);
    if (content == null) handedOver.put(name, content = new ByteArrayOutputStream(piece.length));
    content.write(piece, 0, piece.length);
  }

  private ByteArrayOutputStream take(String name) throws IOException {
    ByteArrayOutputStream content = handedOver.remove(name);
    if (content == null) throw new IOException("Nothing was handed over as " + name);
    return content;
  }

  /** null: there is none. One that is there and can't be read is an error, or the page would begin anew. */
  public InputStream read(String path) throws IOException {
    File file = find(path);
    if (!file.exists()) return null;
    if (!path.equals(SECRETS)) return new FileInputStream(file);
    byte[] secrets = Seal.open(file);
    return secrets == null ? null : new ByteArrayInputStream(secrets);
  }

  /** Once this returns, the content survives a crash of the phone. Until then the old one does. */
  public void write(String path, String name) throws IOException {
    ByteArrayOutputStream content = take(name);
    synchronized (OwnFiles.class) {
      File file = prepare(path);
      try (FileOutputStream output = new FileOutputStream(unfinished)) {
        if (path.equals(SECRETS)) output.write(Seal.close(content.toByteArray()));
        else content.writeTo(output);
        output.getFD().sync();
      }
      if (!unfinished.renameTo(file)) throw new IOException("The new content can't take its place: " + path);
      keepNames(file.getParentFile());
    }
  }

  /** As `write`. */
  public void append(String path, String name) throws IOException {
    ByteArrayOutputStream content = take(name);
    synchronized (OwnFiles.class) {
      File file = prepare(path);
      boolean isNew = !file.exists();
      long length = file.length();
      try (FileOutputStream output = new FileOutputStream(file, true)) {
        try {
          content.writeTo(output);
          output.getFD().sync();
        } catch (IOException error) {
          // Half of it would only take up the room that is missing.
          output.getChannel().truncate(length);
          throw error;
        }
      }
      if (isNew) keepNames(file.getParentFile());
    }
  }

  private File prepare(String path) throws IOException {
    File file = find(path);
    File parent = file.getParentFile();
    if (!parent.isDirectory() && !parent.mkdirs()) throw new IOException("No folder can be made for " + path);
    return file;
  }

  /** The name of a new file lasts only once its folder is written too. */
  private static void keepNames(File folder) throws IOException {
    try {
      FileDescriptor opened = Os.open(folder.getPath(), OsConstants.O_RDONLY, 0);
      try {
        Os.fsync(opened);
      } finally {
        Os.close(opened);
      }
    } catch (ErrnoException error) {
      throw new IOException(error);
    }
  }

  /** A folder goes with all that is in it. */
  static void remove(File file) {
    File[] inside = file.listFiles();
    if (inside != null) for (File each : inside) remove(each);
    if (!file.delete() && file.exists()) throw new IllegalStateException("Can't be removed: " + file.getName());
  }
}

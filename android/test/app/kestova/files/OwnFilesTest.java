package app.kestova.files;

import static app.kestova.Check.expect;

import android.content.Context;
import android.security.KeyStoreOfPhone;
import app.kestova.Check;
import java.io.File;
import java.io.IOException;
import java.io.InputStream;
import java.nio.file.Files;

public final class OwnFilesTest {
  private static final File phone = new Context().getFilesDir();
  private static final OwnFiles own = new OwnFiles(phone);

  public static void main(String[] arguments) throws Exception {
    own.write("a/b", handedOver("old"));
    own.append("a/b", handedOver(" and ", "new"));
    expect("a file is written and grows, and so are its folders", "old and new", read("a/b"));
    own.write("a/b", handedOver("other"));
    expect("what is written takes the old content's place", "other", read("a/b"));
    expect("there is a difference between an empty file and none", "null", read("a/c"));
    Check.fails("nothing is written that was not handed over", () -> own.write("a/b", "unknown"));

    // Everything that is written there fails as on a full phone.
    File full = new File("/dev/full");
    Files.createSymbolicLink(own.find("a/full").toPath(), full.toPath());
    Check.fails("a full phone refuses an addition", () -> own.append("a/full", handedOver("text")));
    Files.createSymbolicLink(new File(phone, "unfinished").toPath(), full.toPath());
    Check.fails("and new content", () -> own.write("a/b", handedOver("lost")));
    expect("the old content stays then", "other", read("a/b"));
    Files.delete(new File(phone, "unfinished").toPath());

    for (String path : new String[] {"../texts", "a//b", "", "a/.."}) Check.fails("no path: " + path, () -> own.find(path));

    own.write("secrets", handedOver("token"));
    expect("secrets come back", "token", read("secrets"));
    String kept = new String(Files.readAllBytes(own.find("secrets").toPath()), "latin1");
    expect("and lie encrypted", false, kept.contains("token"));
    KeyStoreOfPhone.busyFor = 2;
    expect("a key store that is busy for a moment is asked again", "token", read("secrets"));
    KeyStoreOfPhone.busyFor = 100;
    Check.fails("one that stays so is an error", () -> read("secrets"));
    Check.fails("and gets no new key", () -> own.write("secrets", handedOver("other token")));
    KeyStoreOfPhone.busyFor = 0;
    expect("with the old one all is there again", "token", read("secrets"));
    Files.delete(KeyStoreOfPhone.KEY);
    expect("without their key there are none", "null", read("secrets"));
    own.write("secrets", handedOver("new token"));
    expect("new ones get a new key", "new token", read("secrets"));
    for (int kind = 1; kind <= 2; kind++) {
      Files.write(KeyStoreOfPhone.KEY, new byte[kind]);
      expect("nor with a key that is of no use any more", "null", read("secrets"));
      own.write("secrets", handedOver("newest token"));
      expect("which gives way too", "newest token", read("secrets"));
    }

    OwnFiles.remove(own.find("a"));
    expect("a folder goes with its files", false, own.find("a").exists());
  }

  private static int count;

  private static String handedOver(String... pieces) throws IOException {
    String name = "content " + count++;
    for (String piece : pieces) own.handOver(name, piece.getBytes("utf-8"));
    return name;
  }

  private static String read(String path) throws IOException {
    try (InputStream content = own.read(path)) {
      return content == null ? "null" : new String(content.readAllBytes(), "utf-8");
    }
  }
}

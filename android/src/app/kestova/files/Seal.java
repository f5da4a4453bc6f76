package app.kestova.files;

import android.os.SystemClock;
import android.security.keystore.KeyGenParameterSpec;
import android.security.keystore.KeyPermanentlyInvalidatedException;
import android.security.keystore.KeyProperties;
import android.util.Log;
import java.io.DataInputStream;
import java.io.File;
import java.io.FileInputStream;
import java.io.IOException;
import java.security.GeneralSecurityException;
import java.security.Key;
import java.security.KeyStore;
import java.security.ProviderException;
import java.util.Arrays;
import java.util.Locale;
import javax.crypto.AEADBadTagException;
import javax.crypto.Cipher;
import javax.crypto.KeyGenerator;
import javax.crypto.spec.GCMParameterSpec;

/** Encrypts with a key that the phone's key store lends and never shows. */
final class Seal {
  private static final String STORE = "AndroidKeyStore";
  private static final String KEY = "secrets";
  /** Bytes; the key store makes a new one for each text. */
  private static final int START_LENGTH = 12;
  private static final int CHANCES = 6;

  private Seal() {}

  /** What is done with the key. */
  private interface Work {
    byte[] with(Key key) throws GeneralSecurityException;
  }

  static byte[] close(byte[] content) throws IOException {
    byte[] sealed = withKey((key) -> closeWith(key, content));
    if (sealed != null) return sealed;
    try {
      return closeWith(makeKey(), content);
    } catch (GeneralSecurityException | ProviderException error) {
      throw new IOException(error);
    }
  }

  /** null: the key that closed it is gone for good. Visitors come back without a token, all others sign in again. */
  static byte[] open(File file) throws IOException {
    byte[] sealed = new byte[(int) file.length()];
    try (DataInputStream input = new DataInputStream(new FileInputStream(file))) {
      input.readFully(sealed);
    }
    byte[] content = withKey((key) -> {
      Cipher cipher = cipher();
      cipher.init(Cipher.DECRYPT_MODE, key, new GCMParameterSpec(128, sealed, 0, START_LENGTH));
      try {
        return cipher.doFinal(sealed, START_LENGTH, sealed.length - START_LENGTH);
      } catch (AEADBadTagException closedWithAnotherKey) {
        return null;
      }
    });
    if (content == null) Log.w("Kestova", "The phone has lost the key of the secrets");
    return content;
  }

  /**
   * null: there is no key any more, or none that will ever work again. A key store that is only busy must not count as that: the
   * account and all that was never sent would be lost with it.
   */
  private static byte[] withKey(Work work) throws IOException {
    for (int chance = 1; ; chance++) {
      try {
        Key key = findKey();
        return key == null ? null : work.with(key);
      } catch (GeneralSecurityException | ProviderException error) {
        if (isLost(error)) return null;
        if (chance == CHANCES) throw new IOException(error);
        SystemClock.sleep(500);
      }
    }
  }

  /** Some phones can't read their keys any more after an update. Only the system's words tell; waiting would never end. */
  private static boolean isLost(Throwable error) {
    for (Throwable each = error; each != null; each = each.getCause()) {
      if (each instanceof KeyPermanentlyInvalidatedException) return true;
      if (String.valueOf(each.getMessage()).toLowerCase(Locale.ROOT).contains("key blob")) return true;
    }
    return false;
  }

  private static byte[] closeWith(Key key, byte[] content) throws GeneralSecurityException {
    Cipher cipher = cipher();
    cipher.init(Cipher.ENCRYPT_MODE, key);
    byte[] start = cipher.getIV();
    byte[] rest = cipher.doFinal(content);
    byte[] sealed = Arrays.copyOf(start, start.length + rest.length);
    System.arraycopy(rest, 0, sealed, start.length, rest.length);
    return sealed;
  }

  private static Cipher cipher() throws GeneralSecurityException {
    return Cipher.getInstance("AES/GCM/NoPadding");
  }

  private static Key findKey() throws GeneralSecurityException, IOException {
    KeyStore store = KeyStore.getInstance(STORE);
    store.load(null);
    return store.getKey(KEY, null);
  }

  private static Key makeKey() throws GeneralSecurityException {
    KeyGenerator generator = KeyGenerator.getInstance(KeyProperties.KEY_ALGORITHM_AES, STORE);
    int purposes = KeyProperties.PURPOSE_ENCRYPT | KeyProperties.PURPOSE_DECRYPT;
    generator.init(new KeyGenParameterSpec.Builder(KEY, purposes)
        .setBlockModes(KeyProperties.BLOCK_MODE_GCM)
        .setEncryptionPaddings(KeyProperties.ENCRYPTION_PADDING_NONE)
        .setKeySize(256)
        .build());
    return generator.generateKey();
  }
}

package app.kestova.files;

import android.os.SystemClock;
import android.security.keystore.KeyGenParameterSpec;
import android.security.keystore.KeyProperties;
import android.util.Log;
import java.io.ByteArrayOutputStream;
import java.io.DataInputStream;
import java.io.File;
import java.io.FileInputStream;
import java.io.IOException;
import java.security.GeneralSecurityException;
import java.security.InvalidKeyException;
import java.security.Key;
import java.security.KeyStore;
import java.security.UnrecoverableKeyException;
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
  private static final int CHANCES = 3;

  private Seal() {}

  static byte[] close(byte[] content) throws IOException {
    try {
      Cipher cipher;
      try {
        Key key = findKey();
        cipher = closingWith(key == null ? makeKey() : key);
      } catch (InvalidKeyException | UnrecoverableKeyException unusable) {
        cipher = closingWith(makeKey());
      }
      ByteArrayOutputStream sealed = new ByteArrayOutputStream();
      sealed.write(cipher.getIV());
      sealed.write(cipher.doFinal(content));
      return sealed.toByteArray();
    } catch (GeneralSecurityException error) {
      throw new IOException(error);
    }
  }

  /**
   * null: the key that closed it is gone for good or of no use any more, as on some phones after an update or a change of the lock
   * screen. The user signs in again then; an error would keep them out for ever.
   */
  static byte[] open(File file) throws IOException {
    byte[] sealed = new byte[(int) file.length()];
    try (DataInputStream input = new DataInputStream(new FileInputStream(file))) {
      input.readFully(sealed);
    }
    try {
      for (int chance = 1; chance <= CHANCES; chance++) {
        try {
          Key key = findKey();
          if (key == null) break;
          Cipher cipher = cipher();
          cipher.init(Cipher.DECRYPT_MODE, key, new GCMParameterSpec(128, sealed, 0, START_LENGTH));
          return cipher.doFinal(sealed, START_LENGTH, sealed.length - START_LENGTH);
        } catch (InvalidKeyException | UnrecoverableKeyException error) {
          SystemClock.sleep(500); // a key store that is only busy says the same
        }
      }
    } catch (AEADBadTagException error) {
      // Closed with another key.
    } catch (GeneralSecurityException error) {
      throw new IOException(error);
    }
    Log.w("Kestova", "The phone has lost the key of the secrets");
    return null;
  }

  private static Cipher closingWith(Key key) throws GeneralSecurityException {
    Cipher cipher = cipher();
    cipher.init(Cipher.ENCRYPT_MODE, key);
    return cipher;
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

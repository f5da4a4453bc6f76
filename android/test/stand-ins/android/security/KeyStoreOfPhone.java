package android.security;

import android.security.keystore.KeyPermanentlyInvalidatedException;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.nio.file.Files;
import java.nio.file.Path;
import java.security.InvalidKeyException;
import java.security.Key;
import java.security.KeyStoreSpi;
import java.security.Provider;
import java.security.SecureRandom;
import java.security.UnrecoverableKeyException;
import java.security.cert.Certificate;
import java.security.spec.AlgorithmParameterSpec;
import java.util.Collections;
import java.util.Date;
import java.util.Enumeration;
import javax.crypto.KeyGeneratorSpi;
import javax.crypto.SecretKey;
import javax.crypto.spec.SecretKeySpec;

/** Java asks providers like this one for keys; the phone's holds a single key here, which outlives a restart. */
public final class KeyStoreOfPhone extends Provider {
  public static final Path KEY = Path.of(System.getProperty("files", "."), "key-of-the-phone");

  /** Calls that it still answers with an error, as at some starts of the phone. */
  public static int busyFor = 0;

  public KeyStoreOfPhone() {
    super("AndroidKeyStore", "1", "A phone's key store");
    put("KeyStore.AndroidKeyStore", Store.class.getName());
    put("KeyGenerator.AES", Generator.class.getName());
  }

  public static final class Generator extends KeyGeneratorSpi {
    @Override protected void engineInit(SecureRandom random) {}
    @Override protected void engineInit(AlgorithmParameterSpec wish, SecureRandom random) {}
    @Override protected void engineInit(int size, SecureRandom random) {}
    @Override protected SecretKey engineGenerateKey() {
      byte[] key = new byte[32];
      new SecureRandom().nextBytes(key);
      try {
        Files.write(KEY, key);
      } catch (IOException error) {
        throw new IllegalStateException(error);
      }
      return new SecretKeySpec(key, "AES");
    }
  }

  public static final class Store extends KeyStoreSpi {
    @Override public Key engineGetKey(String name, char[] password) throws UnrecoverableKeyException {
      if (busyFor-- > 0) throw new UnrecoverableKeyException("busy");
      try {
        if (!Files.exists(KEY)) return null;
        byte[] key = Files.readAllBytes(KEY);
        if (key.length == 32) return new SecretKeySpec(key, "AES");
        UnrecoverableKeyException error = new UnrecoverableKeyException("of no use any more");
        error.initCause(key.length == 1 ? new KeyPermanentlyInvalidatedException() : new InvalidKeyException("Invalid key blob"));
        throw error;
      } catch (IOException error) {
        throw new IllegalStateException(error);
      }
    }
    @Override public void engineLoad(InputStream from, char[] password) {}
    @Override public void engineStore(OutputStream to, char[] password) {}
    @Override public Certificate[] engineGetCertificateChain(String name) { return null; }
    @Override public Certificate engineGetCertificate(String name) { return null; }
    @Override public Date engineGetCreationDate(String name) { return null; }
    @Override public void engineSetKeyEntry(String name, Key key, char[] password, Certificate[] chain) {}
    @Override public void engineSetKeyEntry(String name, byte[] key, Certificate[] chain) {}
    @Override public void engineSetCertificateEntry(String name, Certificate certificate) {}
    @Override public void engineDeleteEntry(String name) {}
    @Override public Enumeration<String> engineAliases() { return Collections.emptyEnumeration(); }
    @Override public boolean engineContainsAlias(String name) { return Files.exists(KEY); }
    @Override public int engineSize() { return 1; }
    @Override public boolean engineIsKeyEntry(String name) { return true; }
    @Override public boolean engineIsCertificateEntry(String name) { return false; }
    @Override public String engineGetCertificateAlias(Certificate certificate) { return null; }
  }
}

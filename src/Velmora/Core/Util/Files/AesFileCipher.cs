using System.Text;
using Org.BouncyCastle.Crypto.Engines;
using Org.BouncyCastle.Crypto.Modes;
using Org.BouncyCastle.Crypto.Parameters;
using Velmora.Core.Constants;

namespace Velmora.Core.Util.Files;

/// <summary>
/// Encrypts files held in memory: Rijndael in CBC mode, padded with zero bytes that decryption leaves in place.
/// A 256-bit block is outside AES, so the platform's own cipher does not serve.
/// </summary>
public static class AesFileCipher
{
    /// <summary>Size of both the key and the block.</summary>
    public enum KeyLength
    {
        AES_128,
        AES_256,
    }

    /// <summary>The initialisation vector of every cached file; a file can only be read with the one it was written with.</summary>
    public static string InitVector => AppSettings.Current.FileInitVector;

    public static byte[] Encrypt(byte[] data, string iv, string key, KeyLength size)
    {
        int block = BlockSize(size);
        byte[] padded = new byte[(data.Length + block - 1) / block * block];
        data.CopyTo(padded, 0);
        return Transform(padded, iv, key, size, encrypt: true);
    }

    /// <summary>Gives the plain bytes with the zero bytes of the padding; a wrong key gives garbage, not an error.</summary>
    public static byte[] Decrypt(byte[] data, string iv, string key, KeyLength size)
    {
        if (data.Length % BlockSize(size) != 0)
            throw new ArgumentException("Encrypted data must be a whole number of blocks.", nameof(data));

        return Transform(data, iv, key, size, encrypt: false);
    }

    private static int BlockSize(KeyLength size) => size == KeyLength.AES_256 ? 32 : 16;

    private static byte[] Transform(byte[] input, string iv, string key, KeyLength size, bool encrypt)
    {
        byte[] keyBytes = Encoding.UTF8.GetBytes(key);
        if (keyBytes.Length is not (16 or 24 or 32))
            throw new ArgumentException("A file key must be 16, 24 or 32 bytes long.", nameof(key));

        int block = BlockSize(size);
        var cipher = new CbcBlockCipher(new RijndaelEngine(block * 8));
        cipher.Init(encrypt, new ParametersWithIV(new KeyParameter(keyBytes), Encoding.UTF8.GetBytes(iv)));

        byte[] output = new byte[input.Length];

        for (int offset = 0; offset < input.Length; offset += block)
            cipher.ProcessBlock(input, offset, output, offset);

        return output;
    }
}

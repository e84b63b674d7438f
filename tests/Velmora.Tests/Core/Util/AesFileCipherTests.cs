/*
 * Checks the file cipher against a known result, by a round trip and with wrong lengths. With a
 * key of 256 bits it works in blocks of 32 bytes, and key and vector are passed as strings of 32
 * characters.
 */
using System.Text;
using static Velmora.Core.Util.Files.AesFileCipher;

namespace Velmora.Tests.Core.Util;

public sealed class AesFileCipherTests
{
    private const string Key = "0123456789abcdef0123456789ABCDEF";

    [Fact]
    public void A_block_of_256_bits_follows_the_published_cipher()
    {
        string zeros = new('\0', 32);
        byte[] cipherText = Encrypt(new byte[32], zeros, zeros, KeyLength.AES_256);
        Assert.Equal("C6227E7740B7E53B5CB77865278EAB0726F62366D9AABAD908936123A1FC8AF3", Convert.ToHexString(cipherText));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 32)]
    [InlineData(64, 64)]
    [InlineData(65, 96)]
    public void Files_come_back_with_their_padding(int length, int encryptedLength)
    {
        // Values start at 1, so no byte of data can be taken for the zeros of the padding.
        byte[] data = [.. Enumerable.Range(1, length).Select(value => (byte)value)];

        byte[] encrypted = Encrypt(data, InitVector, Key, KeyLength.AES_256);
        byte[] decrypted = Decrypt(encrypted, InitVector, Key, KeyLength.AES_256);

        Assert.Equal(encryptedLength, encrypted.Length);
        // Zeros fill the last block and stay after decryption, so a caller must know the true
        // length: 65 bytes come back as 96, with 31 zeros. Whole blocks and empty data get no
        // padding.
        Assert.Equal([.. data, .. new byte[encryptedLength - length]], decrypted);
    }

    [Fact]
    public void Keys_vectors_and_data_of_a_wrong_length_are_refused()
    {
        Assert.Throws<ArgumentException>(() => Encrypt(new byte[32], InitVector, Key[1..], KeyLength.AES_256));
        Assert.Throws<ArgumentException>(() => Encrypt(new byte[32], InitVector[1..], Key, KeyLength.AES_256));
        Assert.Throws<ArgumentException>(() => Decrypt(new byte[33], InitVector, Key, KeyLength.AES_256));
        // With the shorter key length, a key and vector of 16 characters are accepted, and 20
        // bytes are filled up to 32.
        Assert.Equal(32, Encrypt(Encoding.ASCII.GetBytes("twenty bytes of text"), Key[..16], Key[..16], KeyLength.AES_128).Length);
    }
}

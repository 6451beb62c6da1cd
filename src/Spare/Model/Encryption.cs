using System.Security.Cryptography;
using System.Text;

namespace Pavuro.Spare;

/// <summary>Hashes of texts, and signatures of forms.</summary>
public static class Encryption
{
    /// <summary>Only for telling texts apart: it isn't secure against forged texts with the same hash.</summary>
    public static string GetMD5Hash(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>
    /// Signs a form. Receivers with the same key can check that it comes from a holder of the key and wasn't modified. The key isn't part
    /// of the form. Only callers store it.
    /// </summary>
    /// <param name="formArguments">Signed in ordinal order of their names.</param>
    public static string Sign(IReadOnlyDictionary<string, string> formArguments, string secretKey)
    {
        // Escaped, so that different forms never have the same text.
        string text = string.Join('&', formArguments.OrderBy(entry => entry.Key, StringComparer.Ordinal)
            .Select(entry => $"{Uri.EscapeDataString(entry.Key)}={Uri.EscapeDataString(entry.Value)}"));
        return Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(secretKey), Encoding.UTF8.GetBytes(text)));
    }
}

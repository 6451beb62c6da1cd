using System.Security.Cryptography;
using System.Text;

namespace Pavuro.Spare;

/// <summary>Digests of texts, and signatures of forms.</summary>
public static class Encryption
{
    /// <summary>For telling texts apart only: others with the same digest can be made.</summary>
    public static string GetMD5Hash(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>
    /// What shows a receiver with the same key that the form comes from somebody who has it, and that nothing in it was changed. The key
    /// isn't part of the form, and is nowhere but with the caller.
    /// </summary>
    /// <param name="formArguments">In the order of their names, character by character.</param>
    public static string Sign(IReadOnlyDictionary<string, string> formArguments, string secretKey)
    {
        // Escaped, so that no two forms make the same text.
        string text = string.Join('&', formArguments.OrderBy(entry => entry.Key, StringComparer.Ordinal)
            .Select(entry => $"{Uri.EscapeDataString(entry.Key)}={Uri.EscapeDataString(entry.Value)}"));
        return Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(secretKey), Encoding.UTF8.GetBytes(text)));
    }
}

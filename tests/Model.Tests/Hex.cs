namespace Pavuro.Model.Tests;

/// <summary>Converts bytes to text such as "01 FF" and back.</summary>
static class Hex
{
    public static byte[] Bytes(string text) => Convert.FromHexString(text.Replace(" ", ""));

    public static string Text(byte[] bytes) => string.Join(' ', bytes.Select(b => b.ToString("X2")));
}

namespace Pavuro.Model.Tests;

/// <summary>Bytes as they are written down: "01 FF".</summary>
static class Hex
{
    public static byte[] Bytes(string text) => Convert.FromHexString(text.Replace(" ", ""));

    public static string Text(byte[] bytes) => string.Join(' ', bytes.Select(b => b.ToString("X2")));
}

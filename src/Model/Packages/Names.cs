using System.Text;

namespace Pavuro.Model;

/// <summary>
/// The names in data dictionaries: a few hundred, met again in every object, so each is kept once. The store has a fixed
/// size, and a new name takes the place of the one before it.
/// </summary>
static class Names
{
    const int LongestKept = 32;

    static readonly string?[] kept = new string?[1024];

    public static string Read(BytePacker stream)
    {
        var bytes = stream.ReadSpan(stream.Read7BitEncodedInt());
        if (bytes.Length > LongestKept)
            return Encoding.UTF8.GetString(bytes);

        uint hash = 2166136261;
        foreach (byte next in bytes)
            hash = (hash ^ next) * 16777619;
        ref string? place = ref kept[(hash ^ hash >> 16) % kept.Length];
        string? name = place;
        if (name != null && Ascii.Equals(bytes, name))
            return name;
        return place = Encoding.UTF8.GetString(bytes);
    }
}

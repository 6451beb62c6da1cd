using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pavuro.Engine;

/// <summary>
/// Small things to remember between sessions, by key. Written only by <see cref="Save"/>; trouble with the disk costs a line in the log.
/// </summary>
public static class Preferences
{
    static readonly JsonSerializerOptions readable = new() { WriteIndented = true };
    static JsonObject? values;

    static string File => Path.Combine(Folders.Settings, "preferences.json");

    static JsonObject Values => values ??= Load();

    public static bool Has(string key) => Values.ContainsKey(key);

    public static int GetInt(string key, int otherwise = 0) =>
        Values[key] is JsonValue value && value.TryGetValue(out int number) ? number : otherwise;

    public static void SetInt(string key, int value) => Values[key] = value;

    public static string GetString(string key, string otherwise = "") =>
        Values[key] is JsonValue value && value.TryGetValue(out string? text) ? text : otherwise;

    public static void SetString(string key, string value) => Values[key] = value;

    public static void Remove(string key) => Values.Remove(key);

    /// <summary>False when it couldn't be written.</summary>
    public static bool Save()
    {
        try
        {
            Folders.WriteWhole(File, JsonSerializer.SerializeToUtf8Bytes(Values, readable));
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences can't be saved: {exception.Message}");
            return false;
        }
    }

    internal static void Forget() => values = null;

    static JsonObject Load()
    {
        string file = File;
        try
        {
            if (System.IO.File.Exists(file))
                return JsonNode.Parse(System.IO.File.ReadAllBytes(file)) as JsonObject
                    ?? throw new JsonException("There is no list of values in it.");
        }
        catch (JsonException exception)
        {
            // Kept aside: somebody may have edited it by hand.
            Log.Error($"The preferences can't be read and start afresh; the old ones are in {file}.broken. {exception.Message}");
            try
            {
                System.IO.File.Move(file, file + ".broken", overwrite: true);
            }
            catch (Exception moving) when (moving is IOException or UnauthorizedAccessException)
            {
                Log.Error($"They can't be put aside either: {moving.Message}");
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences can't be read: {exception.Message}");
        }
        return [];
    }
}

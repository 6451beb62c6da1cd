/*
 * Keeps one JSON object in memory, which is loaded on first access and shared by the getters and
 * setters. Saving writes this whole object over the file in the current settings folder.
 * Forgetting it drops unsaved changes, and the next access loads again.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pavuro.Engine;

/// <summary>
/// Small values that are remembered between sessions, by key. Only <see cref="Save"/> writes them to disk. Disk errors are logged.
/// </summary>
public static class Preferences
{
    static readonly JsonSerializerOptions readable = new() { WriteIndented = true };
    static JsonObject? values;

    static string File => Path.Combine(Folders.Settings, "preferences.json");

    static JsonObject Values => values ??= Load();

    public static bool Has(string key) => Values.ContainsKey(key);

    /// <summary>
    /// A missing key or a value of another type gives the fallback: neither 2.5 nor "5" is read as
    /// an int.
    /// </summary>
    public static int GetInt(string key, int otherwise = 0) =>
        Values[key] is JsonValue value && value.TryGetValue(out int number) ? number : otherwise;

    public static void SetInt(string key, int value) => Values[key] = value;

    public static string GetString(string key, string otherwise = "") =>
        Values[key] is JsonValue value && value.TryGetValue(out string? text) ? text : otherwise;

    public static void SetString(string key, string value) => Values[key] = value;

    /// <summary>Returns false if the file couldn't be written.</summary>
    public static bool Save()
    {
        try
        {
            Folders.WriteWhole(File, JsonSerializer.SerializeToUtf8Bytes(Values, readable));
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Can't save the preferences: {exception.Message}");
            return false;
        }
    }

    /// <summary>
    /// Folders.Use calls this after changing the folder. Otherwise, the old folder's values would
    /// be saved into the new one.
    /// </summary>
    internal static void Forget() => values = null;

    static JsonObject Load()
    {
        string file = File;
        try
        {
            // Valid JSON that isn't an object, such as [1, 2], is handled like a syntax error.
            if (System.IO.File.Exists(file))
                return JsonNode.Parse(System.IO.File.ReadAllBytes(file)) as JsonObject
                    ?? throw new JsonException("The file contains no JSON object.");
        }
        catch (JsonException exception)
        {
            // Keep the broken file: somebody may have edited it by hand.
            Log.Error($"Can't read the preferences, so they are reset. The old file is now {file}.broken. {exception.Message}");
            try
            {
                // Without the move, the next Save would overwrite the broken file. An earlier
                // .broken file is replaced.
                System.IO.File.Move(file, file + ".broken", overwrite: true);
            }
            catch (Exception moving) when (moving is IOException or UnauthorizedAccessException)
            {
                Log.Error($"Can't rename the old preferences file: {moving.Message}");
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Can't read the preferences: {exception.Message}");
        }
        // Also reached if there is no file yet. Values retains this empty object, so a failed load
        // isn't repeated on each access.
        return [];
    }
}

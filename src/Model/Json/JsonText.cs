using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Pavuro.Model;

/// <summary>
/// How records are written as JSON and read again, alike on both ends: every member under its own name, enumerations as
/// numbers, and in the keys of maps by name.
/// </summary>
public static class JsonText
{
    public static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        Converters = { new EnumConverter() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { AskBeforeWriting, KeepDefaultForNull } },
    };

    static readonly JsonSerializerOptions lenient = new(Options) { PropertyNameCaseInsensitive = true };

    public static string Of<T>(T record) => JsonSerializer.Serialize(record, Options);

    /// <summary>Reads a record. Members that the text lacks keep their defaults, and those unknown to the record are passed over.</summary>
    /// <exception cref="JsonException">The text is no such record.</exception>
    public static T Read<T>(string text) => Read<T>(text, Options);

    /// <summary>As <see cref="Read{T}(string)"/>, from services that write names in small letters or large ones as they like.</summary>
    /// <inheritdoc cref="Read{T}(string)" path="/exception"/>
    public static T ReadInAnyCase<T>(string text) => Read<T>(text, lenient);

    static T Read<T>(string text, JsonSerializerOptions options) =>
        JsonSerializer.Deserialize<T>(text, options) ?? throw new JsonException($"The text holds no {typeof(T).Name}.");

    /// <summary>A record may decide itself what is written of it: by a method ShouldSerialize and the member's name.</summary>
    static void AskBeforeWriting(JsonTypeInfo type)
    {
        foreach (var member in type.Properties)
        {
            if (type.Type.GetMethod("ShouldSerialize" + member.Name, Type.EmptyTypes) is { } ask)
                member.ShouldSerialize = (record, _) => (bool)ask.Invoke(record, BindingFlags.DoNotWrapExceptions, null, null, null)!;
        }
    }

    /// <summary>A null for a member that cannot be null counts as missing.</summary>
    static void KeepDefaultForNull(JsonTypeInfo type)
    {
        foreach (var member in type.Properties)
        {
            if (member is { IsSetNullable: false, Set: { } set } && !member.PropertyType.IsValueType)
            {
                member.Set = (record, value) =>
                {
                    if (value != null)
                        set(record, value);
                };
            }
        }
    }
}

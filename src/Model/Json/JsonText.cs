using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Pavuro.Model;

/// <summary>
/// Reads and writes JSON records, equally on both sides: members keep their names, enums are written as numbers, and as names in map keys.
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

    /// <summary>Reads a record. Missing members keep their defaults, and unknown members are ignored.</summary>
    /// <exception cref="JsonException">The text isn't a valid record.</exception>
    public static T Read<T>(string text) => Read<T>(text, Options);

    /// <summary>Like <see cref="Read{T}(string)"/>, but ignores the case of names, which differs between services.</summary>
    /// <inheritdoc cref="Read{T}(string)" path="/exception"/>
    public static T ReadInAnyCase<T>(string text) => Read<T>(text, lenient);

    static T Read<T>(string text, JsonSerializerOptions options) =>
        JsonSerializer.Deserialize<T>(text, options) ?? throw new JsonException($"Expected {typeof(T).Name} instead of null.");

    /// <summary>A record can control which members are written, with methods named ShouldSerialize and the member's name.</summary>
    static void AskBeforeWriting(JsonTypeInfo type)
    {
        foreach (var member in type.Properties)
        {
            if (type.Type.GetMethod("ShouldSerialize" + member.Name, Type.EmptyTypes) is { } ask)
                member.ShouldSerialize = (record, _) => (bool)ask.Invoke(record, BindingFlags.DoNotWrapExceptions, null, null, null)!;
        }
    }

    /// <summary>A null value for a non-nullable member counts as missing.</summary>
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

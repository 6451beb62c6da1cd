/*
 * Gives the serializer a converter for each enum type, so that JsonText's records hold enums as
 * numbers. The serializer asks the factory whether it handles a type, then has it create an Of for
 * that enum, which does the reading and writing.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>Writes enum values as numbers, and reads numbers or names. Map keys are written as names.</summary>
sealed class EnumConverter : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type.IsEnum;

    /// <summary>
    /// The enum type is only known at run time, so the generic converter is closed by reflection.
    /// </summary>
    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(Of<>).MakeGenericType(type))!;

    sealed class Of<T> : JsonConverter<T> where T : struct, Enum
    {
        /// <summary>
        /// Enum.ToObject cuts off bits that don't fit, so the number is compared after the round
        /// trip: 300 for a byte enum becomes 44 and is rejected. Numbers without a name pass.
        /// </summary>
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.TokenType switch
        {
            JsonTokenType.Number when reader.TryGetInt64(out long number)
                && Enum.ToObject(type, number) is T value && Number(value) == number => value,
            JsonTokenType.String => Parse(reader.GetString()!),
            _ => throw new JsonException(),
        };

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WriteNumberValue(Number(value));

        public override T ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            Parse(reader.GetString()!);

        /// <summary>
        /// A value without a name is written as its digits, which Parse also accepts.
        /// </summary>
        public override void WriteAsPropertyName(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WritePropertyName(value.ToString());

        static long Number(T value) => Convert.ToInt64(value, CultureInfo.InvariantCulture);

        /// <summary>
        /// Case matters here.
        /// </summary>
        static T Parse(string text) =>
            Enum.TryParse(text, out T value) ? value : throw new JsonException($"Unknown {typeof(T).Name}: {text}");
    }
}

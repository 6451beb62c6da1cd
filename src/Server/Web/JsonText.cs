using System.Text.Json;

namespace Pavuro.Server;

/// <summary>How records are written for the client: every member under its own name.</summary>
static class JsonText
{
    public static readonly JsonSerializerOptions Options = new() { IncludeFields = true };

    public static string Of<T>(T record) => JsonSerializer.Serialize(record, Options);
}

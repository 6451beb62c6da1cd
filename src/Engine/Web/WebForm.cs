/*
 * Collects fields in the order they are added, and a single binary one switches the whole body
 * that WebRequest sends from URL encoding to multipart.
 */
using System.Net.Http.Headers;
using System.Text;

namespace Pavuro.Engine;

/// <summary>Form fields for a POST request, encoded like those of a web page.</summary>
public sealed class WebForm
{
    readonly List<(string Name, byte[] Value, bool IsBinary)> fields = [];

    public void Add(string name, string value) => fields.Add((name, Encoding.UTF8.GetBytes(value), false));

    /// <summary>
    /// Keeps the array itself, not a copy, so later changes to it can still end up in the request.
    /// </summary>
    public void Add(string name, byte[] value) => fields.Add((name, value, true));

    internal HttpContent ToContent()
    {
        // A form without fields also takes this path and gives an empty body.
        if (!fields.Exists(field => field.IsBinary))
            return new FormUrlEncodedContent(fields.Select(field => KeyValuePair.Create(field.Name, Encoding.UTF8.GetString(field.Value))));
        var parts = new MultipartFormDataContent();
        foreach (var (name, value, isBinary) in fields)
        {
            var part = new ByteArrayContent(value);
            // Servers treat a part with a file name as a file.
            part.Headers.ContentDisposition = new("form-data") { Name = Quote(name), FileName = isBinary ? Quote(name) : null };
            part.Headers.ContentType = isBinary ? new("application/octet-stream") : new MediaTypeHeaderValue("text/plain", "utf-8");
            parts.Add(part);
        }
        return parts;
    }

    /// <summary>
    /// Line breaks would end the header early, and a bare quote would end the name: a"b becomes
    /// "a%22b", with the outer quotes included.
    /// </summary>
    static string Quote(string name) => $"\"{name.Replace("\"", "%22").Replace("\r", "").Replace("\n", "")}\"";
}

namespace Pavuro.Spare;

/// <summary>Sends a request that the caller has prepared. It can be sent only once, so there are no retries.</summary>
public sealed class CustomPostRequest(WebRequest prepared, Action<WebRequest>? callback, WWWRequestPriority priority)
    : AsyncWebRequest("", callback, priority)
{
    protected override bool CanBeRepeated => false;

    protected override WebRequest Create() => prepared;
}

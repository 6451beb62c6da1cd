namespace Pavuro.Foundation;

public class GetRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority) : AsyncWebRequest(path, callback, priority)
{
    protected override WebRequest Create() => WebRequest.Get(path);
}

namespace Pavuro.Foundation;

/// <summary>Sends a form. The services only accept forms that contain a file, so one is always added.</summary>
public sealed class PostRequest : AsyncWebRequest
{
    readonly WebForm form;

    public PostRequest(string path, WebForm form, Action<WebRequest>? callback,
        WWWRequestPriority priority) : base(path, callback, priority)
    {
        this.form = form;
        form.Add("binary", [0]);
    }

    protected override WebRequest Create() => WebRequest.Post(path, form);
}

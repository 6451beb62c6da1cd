namespace Pavuro.Client.Hints;

/// <summary>A line of text on the screen. Subclasses decide when it has been read.</summary>
public class FirstTimeActivatableMessage : FirstTimeActivatableElementBase
{
    public required FirstTimeEventMessage FirstTimeEventMessageTemplate { get; set; }

    /// <summary>The parent of the message. By default, this object.</summary>
    public SceneObject? FirstTimeMessageParentTransform { get; set; }

    protected FirstTimeEventMessage? Message { get; private set; }

    protected override SceneObject? Shown => Message.OrNull()?.Object;

    protected override void OnShow()
    {
        Message = FirstTimeEventMessageTemplate.Object.Copy(FirstTimeMessageParentTransform.OrNull() ?? Object)
            .Get<FirstTimeEventMessage>()!;
        Message.FadeIn();
    }

    protected override void OnHide()
    {
        Message.OrNull()?.FadeOut(static message => message.Destroy());
        Message = null;
    }
}

/// <summary>Counts as read after a few seconds during which nothing covers it.</summary>
public sealed class FirstTimeActivatableMessageStayForSeconds : FirstTimeActivatableMessage
{
    float showedTime;

    // Set by the template.

    /// <summary>In English.</summary>
    public string MessageText { get; set; } = "";

    public float StayTimeInSeconds { get; set; } = 2;

    protected override void OnShow()
    {
        base.OnShow();
        Message!.SetText(TM._(MessageText));
    }

    protected override void Update()
    {
        if (!IsVisible)
            return;
        if (showedTime > StayTimeInSeconds)
            Complete();
        else if (!IsBlocked)
            showedTime += Time.Delta;
    }
}

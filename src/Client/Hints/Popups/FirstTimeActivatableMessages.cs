namespace Pavuro.Client.Hints;

/// <summary>A line of text in the picture. Those who derive from it know when it has been read.</summary>
public class FirstTimeActivatableMessage : FirstTimeActivatableElementBase
{
    public required FirstTimeEventMessage FirstTimeEventMessageTemplate { get; set; }

    /// <summary>Without it the message lies below this.</summary>
    public SceneObject? FirstTimeMessageParentTransform { get; set; }

    protected FirstTimeEventMessage? Message { get; private set; }

    protected override SceneObject? Shown => Message.OrNone()?.Object;

    protected override void OnShow()
    {
        Message = FirstTimeEventMessageTemplate.Object.Copy(FirstTimeMessageParentTransform.OrNone() ?? Object)
            .Get<FirstTimeEventMessage>()!;
        Message.FadeIn();
    }

    protected override void OnHide()
    {
        Message.OrNone()?.FadeOut(static message => message.Destroy());
        Message = null;
    }
}

/// <summary>Is read within some seconds in which nothing lies over it.</summary>
public sealed class FirstTimeActivatableMessageStayForSeconds : FirstTimeActivatableMessage
{
    float showedTime;

    // The template names these.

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

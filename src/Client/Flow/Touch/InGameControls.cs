namespace Pavuro.Client.Flow;

/// <summary>A layout of touch controls: makes its buttons and its joystick under itself.</summary>
public sealed class InGameControls : Component
{
    public InGameButtons? InGameButtonsTemplate { get; set; }

    public SceneObject? AvatarJoystickTemplate { get; set; }

    public InGameButtons? InGameButtons { get; private set; }

    protected override void OnCreate()
    {
        // The stick lies below the buttons, which a finger on it would otherwise never reach.
        AvatarJoystickTemplate.OrNone()?.Copy(Object);
        InGameButtons = InGameButtonsTemplate.OrNone()?.Object.Copy(Object).Get<InGameButtons>();
    }
}

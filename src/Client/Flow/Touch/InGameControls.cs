using Pavuro.Client.UI;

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

/// <summary>
/// The buttons of one touch layout. So far only the sign for using something; which of the others are shown when belongs here too and
/// is being built with the screens of play.
/// </summary>
public sealed partial class InGameButtons : Component
{
    public SceneObject? Use { get; set; }

    public void ShowEUseIcon(ShowUseOption option) => Use.OrNone()?.SetActive(true);

    public void HideEUseIcon() => Use.OrNone()?.SetActive(false);
}

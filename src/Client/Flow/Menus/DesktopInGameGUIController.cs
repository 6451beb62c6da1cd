using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>What is seen over the world during play.</summary>
public sealed class DesktopInGameGUIController : Component
{
    // The scene names these.

    /// <summary>With a <see cref="ShowUse"/> and a <see cref="UseSign"/>.</summary>
    public SceneObject? Use { get; set; }

    /// <summary>For guests.</summary>
    public SceneObject? TouristLogo { get; set; }

    public SceneObject? LeaveEditPlayModeButton { get; set; }

    public void ShowEUseIcon(ShowUseOption option, int woId)
    {
        Use!.SetActive(true);
        Use.Get<ShowUse>()!.CalculateUseGraphics(option, woId);
        Use.Get<UseSign>()!.Show(woId);
    }

    public void HideEUseIcon() => Use!.SetActive(false);

    protected override void OnCreate()
    {
        TouristLogo!.SetActive(QBGameControllerBase.IsTouristSession && QBGameControllerBase.EditModeUI is null);
        LeaveEditPlayModeButton!.SetActive(QBGameControllerBase.EditModeUI is not null);
    }
}

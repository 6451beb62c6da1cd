using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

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

using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Installs the key bindings of play mode while its scene is loaded.</summary>
sealed class PlayKeys : Component
{
    protected override void OnCreate() => QBInputWrapper.SetInputMap(new DesktopPlayMode());

    protected override void OnDestroy() => QBInputWrapper.SetInputMap(null);
}

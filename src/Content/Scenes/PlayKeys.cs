using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Installs the keys of play while its scene lasts.</summary>
sealed class PlayKeys : Component
{
    protected override void OnCreate() => QBInputWrapper.SetInputMap(new DesktopPlayMode());

    protected override void OnDestroy() => QBInputWrapper.SetInputMap(null);
}

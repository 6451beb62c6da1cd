namespace Pavuro.Client.Flow;

/// <summary>The menu over the paused game.</summary>
public sealed class InGameMenu : Component
{
    // Whoever chooses here steers nobody.
    protected override void Update() => QBInputWrapper.SuppressInGameInput();
}

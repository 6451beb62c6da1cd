namespace Pavuro.Client.Hints;

/// <summary>The keys of other tools do nothing as long as this is there.</summary>
public sealed class FirstTimeSuppressShortcuts : Component
{
    protected override void Update() => QBInputWrapper.SuppressShortcutKeys();
}

namespace Pavuro.Client.Hints;

/// <summary>Disables the keys of other tools while it is visible.</summary>
public sealed class FirstTimeSuppressShortcuts : Component
{
    protected override void Update() => QBInputWrapper.SuppressShortcutKeys();
}

namespace Pavuro.Client.Flow;

/// <summary>Part of the window that explains the keys. Disables them while it is open.</summary>
public sealed class HelpWindow : Component
{
    protected override void Update() => QBInputWrapper.SuppressAllInput();
}

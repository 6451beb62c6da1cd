namespace Pavuro.Client.Flow;

/// <summary>Sits on the window that shows which key does what. Meanwhile they do nothing.</summary>
public sealed class HelpWindow : Component
{
    protected override void Update() => QBInputWrapper.SuppressAllInput();
}

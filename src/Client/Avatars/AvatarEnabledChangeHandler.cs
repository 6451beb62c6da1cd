namespace Pavuro.Client.Avatars;

/// <summary>Notifies others when an avatar's scene object is enabled or disabled.</summary>
public sealed class AvatarEnabledChangeHandler : Component
{
    public event Action? OnEnabled, OnDisabled;

    protected override void OnEnable() => OnEnabled?.Invoke();

    protected override void OnDisable() => OnDisabled?.Invoke();
}

namespace Pavuro.Client.Cameras;

/// <summary>Sits on a panel of the lobby: on its upper edge the avatar stands while he is alone before the sky.</summary>
public sealed class AvatarPedestal : Component
{
    protected override void OnEnable() => MainCameraManager.Instance.OrNone()?.Pedestal = Get<Rect>();
}

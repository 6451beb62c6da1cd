namespace Pavuro.Client.Cameras;

/// <summary>Marks a panel of the lobby. The avatar stands on its upper edge while only the avatar and the sky are shown.</summary>
public sealed class AvatarPedestal : Component
{
    protected override void OnEnable() => MainCameraManager.Instance.OrNull()?.Pedestal = Get<Rect>();
}

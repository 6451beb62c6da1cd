using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatars;

/// <summary>The avatar component of the local player.</summary>
public sealed class AvatarLocal : Avatar
{
    /// <summary>Position of the XP particles relative to the feet.</summary>
    static readonly Vector3 xpPlace = new(0, 1, 0);

    /// <summary>Contains <see cref="PlayCameras"/>.</summary>
    public required SceneObject CamerasTemplate { get; set; }

    /// <summary>Whether the avatar is controlled with an on-screen stick instead of keys.</summary>
    public bool HasStick { get; set; }

    /// <summary>The cameras that follow this avatar.</summary>
    public PlayCameras CameraController { get; private set; } = null!;

    public override void Initialize(QBAvatar qbAvatar, bool isLocal)
    {
        base.Initialize(qbAvatar, isLocal);
        CameraController = CamerasTemplate.Copy().Get<PlayCameras>()!;
        CameraController.Initialize((IFollowedAvatar)qbAvatar);
        PrewarmXPParticles();
    }

    /// <summary>Shows that the player has gained XP.</summary>
    public void OnXpProgressing(int xp) => CreateXPParticlesWithLayer(xp, QBAvatar.Body?.SceneObject.Layer ?? Object.Layer);

    /// <summary>Creates hidden particles in advance, because the first ones take the longest.</summary>
    public void PrewarmXPParticles() => CreateXPParticlesWithLayer(0, LayerUtil.GetLayerNumber(LayerFlags.Hidden));

    public void CreateXPParticlesWithLayer(int xp, int layer)
    {
        if (EnumPoolManager.Current.Instantiate<AvatarPooledXPParticles>(PoolEnums.XP).OrNull() is not { } sparks)
            return;
        sparks.Object.SetParent(Object, keepWorldPose: false);
        sparks.Transform.LocalPosition = xpPlace;
        LayerUtil.SetLayerRecursively(sparks.Transform, layer);
        sparks.Initialize(xp);
    }

    protected override void OnDestroy() => CameraController.OrNull()?.Object.Destroy();
}

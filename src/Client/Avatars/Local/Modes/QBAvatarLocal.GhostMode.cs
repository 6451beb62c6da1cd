/*
 * Shows the avatar half transparent while its player waits, either at the spawn position or where
 * it will be revived. Both modes publish the Hidden role, reset the avatar and use the ghost
 * camera; leaving them makes the avatar opaque again. Neither runs the motor, so it doesn't move
 * the avatar in the meantime.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;

namespace Pavuro.Client.Avatars;

public sealed partial class QBAvatarLocal
{
    const float GhostTransparency = 0.5f;

    /// <summary>The player watches from the spawn position until the avatar can play.</summary>
    sealed class GhostMode(QBAvatarLocal avatar) : AvatarMode(avatar, SpawnRoleModeType.Hidden)
    {
        bool haveSetTransparency;

        public override void Activate(AvatarRuntimeState fromMode)
        {
            base.Activate(fromMode);
            Avatar.HealParticleSpawnTime = Time.Now;
            Avatar.Shield.Value = 0;
            Avatar.ResetAvatar();
            Avatar.SetToSpawnTransform();
            // DeActivate makes the avatar opaque, so each activation has to let the next
            // FixedUpdate apply the transparency again.
            haveSetTransparency = false;
            Avatar.Cameras.SetCamera(CameraType.GhostCamera);
            // Follows SetCamera because it resets whichever camera is current by then.
            MainCameraManager.Instance.CurrentCamera.OrNull()?.Reset();
            QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.OnSetToEditMode += EnterLobby;
        }

        public override void DeActivate(AvatarRuntimeState toMode)
        {
            Avatar.SetTransparency(1);
            QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.OnSetToEditMode -= EnterLobby;
            Avatar.ShowFromBehind();
        }

        public override void FixedUpdate(IInputToPlayerMovement movementMap)
        {
            if (haveSetTransparency)
                return;
            haveSetTransparency = true;
            Avatar.SetTransparency(GhostTransparency);
        }
    }

    /// <summary>Waits at the position where the avatar will be revived.</summary>
    sealed class ReviveWaitMode(QBAvatarLocal avatar) : AvatarMode(avatar, SpawnRoleModeType.Hidden)
    {
        /// <summary>
        /// Leaves out SetToSpawnTransform, which would take the avatar away from the place of its
        /// revival.
        /// </summary>
        public override void Activate(AvatarRuntimeState fromMode)
        {
            base.Activate(fromMode);
            Avatar.HealParticleSpawnTime = Time.Now;
            Avatar.ResetAvatar();
            Avatar.Cameras.SetCamera(CameraType.GhostCamera);
            Avatar.SetTransparency(GhostTransparency);
        }

        public override void DeActivate(AvatarRuntimeState toMode) => Avatar.SetTransparency(1);
    }
}

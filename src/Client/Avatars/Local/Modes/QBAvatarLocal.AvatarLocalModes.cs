using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatars;

public sealed partial class QBAvatarLocal
{
    /// <summary>A state of the avatar.</summary>
    /// <param name="modeTypes">The mode that other clients receive.</param>
    abstract class AvatarMode(QBAvatarLocal avatar, SpawnRoleModeType modeTypes)
    {
        protected QBAvatarLocal Avatar { get; } = avatar;

        public virtual void Activate(AvatarRuntimeState fromMode) => Avatar.SpawnRoleModeTypes.Value = (int)modeTypes;

        public virtual void DeActivate(AvatarRuntimeState toMode)
        {
        }

        public virtual void FrameUpdate(InputToInGameAction interactionMap)
        {
        }

        public virtual void FixedUpdate(IInputToPlayerMovement movementMap)
        {
        }

        /// <summary>Called after the animation has posed the bones.</summary>
        public virtual void LateUpdate()
        {
        }
    }

    /// <summary>Switches between the avatar's states.</summary>
    sealed class AvatarLocalModes
    {
        readonly Dictionary<AvatarRuntimeState, AvatarMode> avatarModes;

        /// <summary>The first mode is only activated when it is set.</summary>
        public AvatarLocalModes(QBAvatarLocal avatar)
        {
            avatarModes = new()
            {
                [AvatarRuntimeState.Playing] = new WalkMode(avatar),
                [AvatarRuntimeState.Dead] = new DeadMode(avatar),
                [AvatarRuntimeState.Revive] = new ReviveMode(avatar),
                [AvatarRuntimeState.ReviveWait] = new ReviveWaitMode(avatar),
                [AvatarRuntimeState.Hidden] = new LobbyMode(avatar),
                [AvatarRuntimeState.TimeAttackFlagDebriefing] = new TimeAttackFlagDebriefingMode(avatar),
                [AvatarRuntimeState.Wait] = new WaitMode(avatar),
                [AvatarRuntimeState.Ghost] = new GhostMode(avatar),
            };
            CurrentState = GetStartState();
        }

        public AvatarRuntimeState CurrentState { get; private set; }

        public AvatarMode CurrentMode => avatarModes[CurrentState];

        public static AvatarRuntimeState GetStartState() =>
            QBGameControllerBase.PlayModeUI is { InLobbyState: true } || QBGameControllerBase.Game.IsRoundOver
                ? AvatarRuntimeState.Hidden
                : AvatarRuntimeState.Playing;

        /// <summary>
        /// Switches to a mode, or restarts the current one. A mode may switch to another one while it is being activated.
        /// </summary>
        public void SetMode(AvatarRuntimeState mode)
        {
            var from = CurrentState;
            CurrentMode.DeActivate(mode);
            CurrentState = mode;
            CurrentMode.Activate(from);
        }
    }
}

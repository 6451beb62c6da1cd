using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatar;

public sealed partial class QBAvatarLocal
{
    /// <summary>One thing that the avatar can do.</summary>
    /// <param name="modeTypes">What the others may know of it.</param>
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

        /// <summary>The movement has posed the bones.</summary>
        public virtual void LateUpdate()
        {
        }
    }

    /// <summary>The one thing that it does at present.</summary>
    sealed class AvatarLocalModes
    {
        readonly Dictionary<AvatarRuntimeState, AvatarMode> avatarModes;

        /// <summary>The first mode begins when it is set.</summary>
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
            QBGameControllerBase.PlayModeUI is { InLobbyState: true } || GameState == QBGameStateType.RoundEnded
                ? AvatarRuntimeState.Hidden
                : AvatarRuntimeState.Playing;

        /// <summary>The same mode begins anew. A mode may set the next one as soon as it begins.</summary>
        public void SetMode(AvatarRuntimeState mode)
        {
            var from = CurrentState;
            CurrentMode.DeActivate(mode);
            CurrentState = mode;
            CurrentMode.Activate(from);
        }
    }
}

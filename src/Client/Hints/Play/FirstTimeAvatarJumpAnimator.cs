using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>The player's own figure jumps for joy when he comes for the first time, and is gone from it then.</summary>
public sealed class FirstTimeAvatarJumpAnimator : Component
{
    const string JumpAnimationName = "Jump", ArriveAnimationName = "Arrive";

    QBAvatarLocal avatarLocal = null!;

    /// <summary>The last one leads over to standing still.</summary>
    int jumps = 6;

    public void Initialize(QBAvatarLocal avatar) => avatarLocal = avatar;

    protected override void Update()
    {
        if (avatarLocal.Body?.Animation.OrNone() is not { } animation)
            return;
        // Nobody sees him yet, or he is just falling out of the sky.
        if (Camera.AreCovered || animation.IsPlaying(ArriveAnimationName))
            return;
        // He plays already.
        if (QBGameControllerBase.PlayModeUI is { InLobbyState: false })
            jumps = Math.Min(jumps, 1);
        if (jumps >= 2)
        {
            if (animation.IsPlaying(JumpAnimationName))
                return;
            animation.Play(JumpAnimationName);
            jumps--;
        }
        else
        {
            animation.ComputeBlendAnimation(new DataDictionary
                { ["state"] = jumps == 1 ? "Walk" : "Idle", ["timeStamp"] = QBNetworkGame.ServerTimeInMilliSeconds });
            if (jumps-- == 0)
                Destroy();
        }
    }
}

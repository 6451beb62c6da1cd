using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>Lets the local player's avatar jump for joy when the player joins for the first time. Then removes itself.</summary>
public sealed class FirstTimeAvatarJumpAnimator : Component
{
    const string JumpAnimationName = "Jump", ArriveAnimationName = "Arrive";

    QBAvatarLocal avatarLocal = null!;

    /// <summary>The last one is a transition to standing still.</summary>
    int jumps = 6;

    public void Initialize(QBAvatarLocal avatar) => avatarLocal = avatar;

    protected override void Update()
    {
        if (avatarLocal.Body?.Animation.OrNull() is not { } animation)
            return;
        // The avatar isn't visible yet, or is still falling from the sky.
        if (Camera.IsScreenCovered || animation.IsPlaying(ArriveAnimationName))
            return;
        // The player is already playing.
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

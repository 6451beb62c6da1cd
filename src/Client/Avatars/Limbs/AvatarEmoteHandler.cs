namespace Pavuro.Client.Avatars;

/// <summary>Gestures of an avatar. Players send these numbers.</summary>
public enum EmoteTypes : byte
{
    None = 0,
    Shake = 1,
    Nod = 2,
    Wave = 3,
}

/// <summary>
/// Plays the emotes of one avatar, one at a time. An emote swings limbs back and forth for a while, and overrides looking and pointing.
/// </summary>
public sealed class AvatarEmoteHandler
{
    readonly Dictionary<EmoteTypes, Emote> emotes;
    Emote? running;
    float secondsLeft;
    bool isActive = true;

    public AvatarEmoteHandler(LimbRotator limbs)
    {
        var (head, right, left) = (limbs.Head, limbs.RightArm, limbs.LeftArm);
        emotes = new()
        {
            [EmoteTypes.Shake] = new(EmoteTypes.Shake, 1, 2, 5, [head], (_, even) => (even ? -25 : 25, head.Target.Pitch)),
            [EmoteTypes.Nod] = new(EmoteTypes.Nod, 1, 2, 5, [head], (_, even) => (head.Target.Yaw, even ? -15 : 15)),
            [EmoteTypes.Wave] = new(EmoteTypes.Wave, 2, 1.5f, 8, [right, left], (limb, even) => (limb == right ? 65 : -65, even ? -50 : 0)),
        };
    }

    /// <summary>Raised with the started emote, or None when it has ended.</summary>
    public event Action<EmoteTypes>? OnEmoteUpdate;

    /// <summary>Duration in seconds.</summary>
    public float GetLifeTime(EmoteTypes type) => emotes[type].LifeTime;

    /// <summary>Inactive avatars play no emotes.</summary>
    public void SetIsActive(bool isActive)
    {
        this.isActive = isActive;
        if (!isActive)
            Stop();
    }

    /// <summary>Starts an emote unless one with the same or a higher priority is playing.</summary>
    public bool TryStartEmote(EmoteTypes type)
    {
        if (!isActive || !emotes.TryGetValue(type, out var emote) || running is not null && running.Priority >= emote.Priority)
            return false;
        Stop();
        (running, secondsLeft) = (emote, emote.LifeTime);
        foreach (var limb in emote.Limbs)
            (limb.IsEventControllingLimb, limb.InterpolationSpeed) = (true, emote.Swings / emote.LifeTime * 0.5f);
        OnEmoteUpdate?.Invoke(type);
        return true;
    }

    public void UpdateEmotes(float seconds)
    {
        if (running is null)
            return;
        secondsLeft -= seconds;
        if (secondsLeft <= 0)
        {
            Stop();
            return;
        }
        bool isEven = (int)(running.Swings * secondsLeft / running.LifeTime) % 2 == 0;
        foreach (var limb in running.Limbs)
        {
            // Otherwise, the item would float in the air.
            if (limb.IsHolding)
                continue;
            var target = running.GetTarget(limb, isEven);
            if (target != limb.Target)
                limb.SetNewRotation(target.Yaw, target.Pitch);
        }
    }

    void Stop()
    {
        if (running is not { } emote)
            return;
        running = null;
        foreach (var limb in emote.Limbs)
        {
            (limb.IsEventControllingLimb, limb.InterpolationSpeed) = (false, LimbController.UsualSpeed);
            // Looking takes over the head immediately. Apart from holding items, the arms have no other input.
            if (!limb.IsHolding)
                limb.StopRotating();
        }
        OnEmoteUpdate?.Invoke(EmoteTypes.None);
    }

    /// <param name="Priority">Can only be interrupted by a higher priority.</param>
    /// <param name="LifeTime">In seconds.</param>
    /// <param name="GetTarget">Returns the alternating target rotations of a limb.</param>
    sealed record Emote(EmoteTypes Type, int Priority, float LifeTime, int Swings, LimbController[] Limbs,
        Func<LimbController, bool, (float Yaw, float Pitch)> GetTarget);
}

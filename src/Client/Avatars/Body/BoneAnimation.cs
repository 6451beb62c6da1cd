using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Plays the animations of a body. The local player's start immediately. Those of other players start when the position where they began is
/// interpolated, so that the feet match the ground.
/// </summary>
public sealed class BoneAnimation : Component
{
    const string Walk = "Walk", Jump = "Jump", Leap = "Leap", Idle = "Idle", Land = "Land";

    /// <summary>Milliseconds by which other players' animations are ahead of their positions.</summary>
    const int REMOTE_ANIM_SPEEDUP = 20;

    const float WalkAnimationMinSpeed = 0.5f, WalkAnimationMaxSpeed = 1.1f;

    /// <summary>Speed in units per second at which the walk animation plays at its original speed.</summary>
    const float AnimationWalkSpeed = 8;

    const float FadeSeconds = 0.3f;

    /// <summary>For transitions to a variation of the same movement.</summary>
    const float LookFadeSeconds = 0.18f, LandSeconds = 0.06f;

    readonly Queue<AnimationData> animationQueue = new();
    readonly MovementAnimation look = new();
    readonly Func<bool> isCarried;
    AnimationData? prevAnim, currentAnim;
    QBAvatar? qbAvatar;
    AudioSource? audioSource;
    bool isLocal, pauseNextFrame;
    int playStartFrame, lastStep;
    float fallbackWalkSpeed = AnimationWalkSpeed;

    public BoneAnimation() => isCarried =
        () => qbAvatar?.FindRide(Transform.Position, isLocal ? QBNetworkGame.ServerTimeInMilliSeconds : TransformNetworkManager.DelayedTime,
            null) is not null;

    /// <summary>Raised as soon as a new animation is known, even if it starts later.</summary>
    public event Action<string>? OnAnimationChange;

    /// <summary>Raised when an animation visibly starts.</summary>
    public event Action<string>? OnAnimationSeen;

    /// <summary>
    /// Contains the clips "Idle", "Walk", "Jump", "Swim", "Dead", "Ghost" and "TPose", and those that <see cref="MovementAnimation"/>
    /// chooses.
    /// </summary>
    public required AnimationPlayer AvatarAnimation { get; set; }

    /// <summary>Several sounds for each kind of ground, chosen at random.</summary>
    public Dictionary<MaterialSound, AudioClip[]> Footsteps { get; set; } = [];

    /// <summary>The sound of a swimming stroke.</summary>
    public required AudioClip Stroke { get; set; }

    public required AudioClip Death { get; set; }

    /// <summary>Walking speed of a body without an avatar, relative to the normal speed.</summary>
    public float FallBackWalkSpeed
    {
        set => fallbackWalkSpeed = value * AnimationWalkSpeed;
    }

    AudioSource AudioSource => audioSource = audioSource.OrNull() ?? Get<AudioSource>()!;

    public void Attach(QBAvatar? avatar, bool isLocal) => (qbAvatar, this.isLocal) = (avatar, isLocal);

    /// <summary>Stops the animation and discards those that are waiting.</summary>
    public void Detach()
    {
        Log.Info($"Detach {Object.Name}");
        Stop();
        animationQueue.Clear();
        currentAnim = prevAnim = null;
    }

    /// <param name="record">The avatar's runtime value "animation".</param>
    public void AnimationChangeHandler(object? record)
    {
        if (Read(record) is { } change)
            StartAnimation(change.State, change.TimeStamp);
    }

    /// <param name="timeStamp">Start time in milliseconds of the server's clock.</param>
    public void StartAnimation(string name, int timeStamp)
    {
        OnAnimationChange?.Invoke(name);
        if (isLocal)
        {
            currentAnim = new(name, timeStamp);
            ComputeAnimation();
            return;
        }
        animationQueue.Enqueue(new(name, timeStamp));
        ComputeRemoteAnimation();
    }

    /// <summary>Fades to an animation unless it is the current one.</summary>
    public void ComputeBlendAnimation(object? record)
    {
        if (Read(record) is not { } change || change.State == prevAnim?.State)
            return;
        AvatarAnimation.CrossFade(change.State, FadeSeconds);
        prevAnim = change;
    }

    /// <summary>
    /// Plays an animation from its start, whatever the avatar does. Jumps use a clip that includes the movement, because the body itself
    /// doesn't move.
    /// </summary>
    public void Play(string name)
    {
        string clip = name == Jump ? Leap : name;
        if (AvatarAnimation[clip] is { } state)
            (state.Speed, state.Time) = (1, 0);
        AvatarAnimation.Play(clip);
        OnAnimationSeen?.Invoke(name);
    }

    /// <summary>Shows a pose for a screenshot, immediately and until the next frame.</summary>
    public void PlayAndPauseAt(string name, float seconds)
    {
        AvatarAnimation.Play(name);
        if (AvatarAnimation[name] is { } state)
            (state.Time, state.Speed) = (seconds, 0);
        (pauseNextFrame, playStartFrame) = (true, Time.Frame);
        AvatarAnimation.Sample();
    }

    public float GetAnimationTime(string name) => AvatarAnimation[name]?.Length ?? 0;

    public void Stop() => AvatarAnimation.Stop();

    public bool IsPlaying(string name) => AvatarAnimation.IsPlayingClip(name) || name == Jump && AvatarAnimation.IsPlayingClip(Leap);

    /// <summary>Called by the clips for each step.</summary>
    public void PlayFootstepAudio()
    {
        if (qbAvatar is { IsOnFoot: true })
            Play("Footstep", GetFootstep(Transform.Position));
    }

    /// <summary>Called by the clips for each swimming stroke.</summary>
    public void PlayStrokeAudio()
    {
        if (qbAvatar is not null)
            Play("Stroke", Stroke);
    }

    /// <summary>Called by the clip of an avatar that falls from the sky.</summary>
    public void PlayLandingAudio()
    {
        const float Speed = 9;
        qbAvatar?.SceneObject.Get<AvatarSound>()?.HandleLanding(Speed);
    }

    /// <summary>Called by the clip of a dying avatar.</summary>
    public void PlayDeathAudio()
    {
        if (qbAvatar is not null)
            QBGameControllerBase.AudioManager.OrNull()?.Play("Death", Death, Transform.Position, 0.8f, SoundRangeDistance.Long,
                GetFootstepPitch());
    }

    public static float GetFootstepPitch() => 0.7f + Random.Shared.NextSingle() * 0.5f;

    protected override void OnEnable()
    {
        if (prevAnim is not null)
            (currentAnim, prevAnim) = (prevAnim, null);
    }

    protected override void Update()
    {
        if (!isLocal)
            ComputeRemoteAnimation();
        if (pauseNextFrame && Time.Frame > playStartFrame)
        {
            pauseNextFrame = false;
            Stop();
            foreach (var state in AvatarAnimation.States)
                state.Speed = 1;
        }
        if (prevAnim is { } movement && qbAvatar is not null
            && look.Follow(movement.State, qbAvatar.VelocityRelative, Time.Delta, isCarried))
            AvatarAnimation.CrossFade(look.Shown, look.Shown == Land ? LandSeconds : LookFadeSeconds);
        if (look.Shown == Land && !IsPlaying(Land))
        {
            look.Stand();
            AvatarAnimation.CrossFade(Idle, LookFadeSeconds);
        }
        if (!pauseNextFrame && AvatarAnimation[Walk] is { Enabled: true } walk
            && QBGameControllerBase.GameSessionData is not { gameMode: QBGameMode.CharacterEditor })
            // Players with a jetpack walk while they are seated.
            walk.Speed = Math.Clamp((qbAvatar?.VelocityAbsolute.Length() ?? fallbackWalkSpeed) / AnimationWalkSpeed,
                WalkAnimationMinSpeed, WalkAnimationMaxSpeed);
    }

    void Play(string name, AudioClip? clip)
    {
        AudioSource.Clip = clip;
        AudioSource.Pitch = GetFootstepPitch();
        if (isLocal)
            QBGameControllerBase.AudioManager.OrNull()?.PlayOwn(name, AudioSource);
        else
            QBGameControllerBase.AudioManager.OrNull()?.Play(name, AudioSource);
    }

    static AnimationData? Read(object? record) =>
        record is DataDictionary data && data.GetValueOrDefault("state") is string state
            && data.GetValueOrDefault("timeStamp") is int timeStamp ? new(state, timeStamp) : null;

    AudioClip? GetFootstep(Vector3 feet)
    {
        const float Reach = 0.6f;
        byte material = CollisionDetection.QBHit(new(feet + Vector3.UnitY * Reach, -Vector3.UnitY), out var ground, 2 * Reach, null,
            (int)LayerFlags.Default) ? ground.MaterialId : (byte)0;
        var clips = Footsteps.GetValueOrDefault(QBMaterialRepository.Current.GetMaterial(material).Sound)
            ?? Footsteps.GetValueOrDefault(MaterialSound.Hard);
        if (clips is not { Length: > 1 })
            return clips?.FirstOrDefault();
        // Never play the same sound twice in a row.
        lastStep = (lastStep + 1 + Random.Shared.Next(clips.Length - 1)) % clips.Length;
        return clips[lastStep];
    }

    void ComputeRemoteAnimation()
    {
        int due = TransformNetworkManager.DelayedTime + REMOTE_ANIM_SPEEDUP;
        // If an animation is already waiting, skip to the latest one that is due.
        bool waits = currentAnim is not null;
        while (animationQueue.TryPeek(out var next) && unchecked(next.TimeStamp - due) <= 0)
        {
            currentAnim = animationQueue.Dequeue();
            if (!waits)
                break;
        }
        ComputeAnimation();
    }

    void ComputeAnimation()
    {
        // Other players' clients only send the last animation of a frame, so the one between two jumps can be missing.
        if (currentAnim is not { } change || change.State == prevAnim?.State && (change.State != Jump || change == prevAnim))
            return;
        // Doubles don't move, and celebrating avatars jump on the spot, so their clip must include the movement.
        string clip = change.State == Jump && !isLocal && qbAvatar is null or { IsCelebrating: true } ? Leap : change.State;
        if (change.State == Jump)
        {
            AvatarAnimation.Rewind(clip);
            AvatarAnimation.Play(clip);
        }
        else
        {
            AvatarAnimation.CrossFade(clip, FadeSeconds);
        }
        int elapsed = unchecked(TransformNetworkManager.DelayedTime - change.TimeStamp);
        if (elapsed > 0 && AvatarAnimation[clip] is { Length: > 0 } state)
        {
            float time = elapsed * 0.001f / state.Length;
            // Players who join later must still see the end of the animation.
            state.Time = state.Loops ? time : MathF.Min(time, MathF.Max(0, state.Length - FadeSeconds));
        }
        (prevAnim, currentAnim) = (change, null);
        OnAnimationSeen?.Invoke(change.State);
    }
}

using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;

namespace Pavuro.Engine;

/// <summary>
/// Plays named clips on the objects below its own. While a clip plays, all bones that its clips use are overwritten in each frame, after
/// all Update and before all LateUpdate calls. When no clip plays, the last pose stays.
/// </summary>
public sealed class AnimationPlayer : Component
{
    struct Bone
    {
        public string Name;
        public SceneObject Object;
        public Vector3 Position, Scale;
        public Quaternion Rotation;
    }

    struct Change
    {
        internal Vector3 Shift, Angles, Scale;
    }

    static readonly List<AnimationPlayer> all = [], stepping = [];
    static readonly ConcurrentDictionary<(Type, string), Action<Component>?> methods = new();
    static Change[] changes = new Change[64];

    readonly List<AnimationState> states = [];
    readonly List<string> due = [];

    /// <summary>The clip that ended last, as long as its final pose is still visible.</summary>
    AnimationState? held;

    // The bones and their rest pose. Copies take over both: a body that is copied in the middle of a step still has an upright rest pose.
    [Setting] Bone[] bones = [];

    static AnimationPlayer() => Loop.AnimationStep += StepAll;

    public AnimationClip[] Clips
    {
        get;
        set
        {
            field = value;
            states.Clear();
        }
    } = [];

    /// <summary>The clip that starts as soon as the object is active.</summary>
    public string? PlayOnStart { get; set; }

    /// <summary>The state of a clip, or null if there is no clip with this name.</summary>
    public AnimationState? this[string name]
    {
        get
        {
            foreach (var state in States)
                if (state.Name == name)
                    return state;
            return null;
        }
    }

    public List<AnimationState> States
    {
        get
        {
            if (states.Count != Clips.Length)
                Prepare();
            return states;
        }
    }

    public bool IsPlaying => states.Exists(state => state.Enabled);

    public bool IsPlayingClip(string name) => this[name] is { Enabled: true };

    /// <summary>Plays the first clip.</summary>
    public bool Play() => Clips.Length > 0 && Play(Clips[0].Name);

    /// <summary>
    /// Plays a clip and stops all others. A clip that is already playing continues; <see cref="Rewind"/> it to start again.
    /// </summary>
    public bool Play(string name) => CrossFade(name, 0);

    /// <summary>Fades from the current pose to a clip. Returns false if there is no clip with this name.</summary>
    public bool CrossFade(string name, float seconds)
    {
        if (this[name] is not { } target)
            return false;
        if (seconds > 0 && held is { } ended && ended != target && !IsPlaying)
            ended.Enabled = true;
        held = null;
        bool fades = seconds > 0 && IsPlayingBeside(target);
        foreach (var state in states)
        {
            if (state == target)
                continue;
            if (fades && state.Enabled)
                state.FadeSpeed = -1 / seconds;
            else
                Stop(state);
        }
        if (!target.Enabled)
        {
            if (!target.Loops && target.Time >= target.Length)
                target.Time = 0;
            target.Enabled = true;
            target.Weight = fades ? 0 : 1;
        }
        target.FadeSpeed = fades ? 1 / seconds : 0;
        if (!fades)
            target.Weight = 1;
        return true;
    }

    bool IsPlayingBeside(AnimationState target)
    {
        foreach (var state in states)
            if (state.Enabled && state != target)
                return true;
        return false;
    }

    public void Rewind(string name)
    {
        if (this[name] is { } state)
            state.Time = 0;
    }

    /// <summary>Stops and rewinds all clips. The pose stays.</summary>
    public void Stop()
    {
        held = null;
        foreach (var state in states)
            Stop(state);
    }

    /// <summary>Applies the current pose immediately, even if the object is inactive.</summary>
    public void Sample()
    {
        float total = 0;
        foreach (var state in States)
            if (state.Enabled)
                total += state.Weight;
        if (total <= 0)
            return;
        if (changes.Length < bones.Length)
            changes = new Change[bones.Length * 2];
        Array.Clear(changes, 0, bones.Length);
        foreach (var state in states)
            if (state is { Enabled: true, Weight: > 0 })
                Collect(state, state.Weight / total);
        for (int i = 0; i < bones.Length; i++)
        {
            ref var bone = ref bones[i];
            if (bone.Object == null)
                continue;
            ref var change = ref changes[i];
            bone.Object.Transform.ChangeLocal(bone.Position + change.Shift,
                change.Angles == default ? bone.Rotation : bone.Rotation * Rotations.FromAngles(change.Angles),
                bone.Scale * (Vector3.One + change.Scale));
        }
    }

    protected internal override void OnEnable() => all.Add(this);

    protected internal override void OnDisable() => all.Remove(this);

    protected internal override void OnCreate()
    {
        // Read the rest pose before other components move the bones.
        Prepare();
        if (PlayOnStart is { } name)
            Play(name);
    }

    static void StepAll()
    {
        float seconds = Time.Delta;
        // Methods that clips call may enable and disable players.
        stepping.Clear();
        stepping.AddRange(all);
        foreach (var player in stepping)
            if (player.IsActiveAndEnabled)
                player.Step(seconds);
    }

    void Step(float seconds)
    {
        foreach (var state in states)
            if (state.Enabled)
                Advance(state, seconds);
        Sample();
        foreach (var state in states)
        {
            if (!state.Enabled)
                continue;
            if (state.FadeSpeed < 0)
            {
                state.Enabled = state.Weight > 0;
            }
            else if (!state.Loops && state.Speed > 0 && state.Time >= state.Length)
            {
                state.Enabled = false;
                held = state;
            }
        }
        // A called method may play another clip, which starts in the next frame.
        for (int i = 0; i < due.Count; i++)
            Call(due[i]);
        due.Clear();
    }

    void Advance(AnimationState state, float seconds)
    {
        state.Weight = Math.Clamp(state.Weight + state.FadeSpeed * seconds, 0, 1);
        float before = state.Time, after = before + state.Speed * seconds;
        state.Time = state.Loops ? after : MathF.Min(after, state.Length);
        if (after <= before)
            return;
        foreach (var (time, method) in state.Clip.Calls)
        {
            if (!state.Loops || state.Length <= 0)
            {
                if (time >= before && (time < after || time == state.Length && after >= time && before < time))
                    due.Add(method);
            }
            else if (MathF.Floor((after - time) / state.Length) > MathF.Floor((before - time) / state.Length) || before == 0 && time == 0)
            {
                due.Add(method);
            }
        }
    }

    void Call(string method)
    {
        for (int i = 0; i < Object.components.Count; i++)
        {
            var component = Object.components[i];
            if (component.running)
                methods.GetOrAdd((component.GetType(), method), FindMethod)?.Invoke(component);
        }
    }

    static Action<Component>? FindMethod((Type Type, string Name) key)
    {
        var method = key.Type.GetMethod(key.Name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes);
        return method is null ? null : component =>
        {
            try
            {
                method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, null, null);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, component);
            }
        };
    }

    void Collect(AnimationState state, float share)
    {
        var tracks = state.Clip.Tracks;
        float time = state.TimeInClip;
        for (int i = 0; i < state.Bones.Length; i++)
        {
            int bone = state.Bones[i];
            if (bone < 0)
                continue;
            float value = tracks[i].Curve.Evaluate(time) * share;
            ref var change = ref changes[bone];
            switch (tracks[i].Channel)
            {
                case Channel.X: change.Shift.X += value; break;
                case Channel.Y: change.Shift.Y += value; break;
                case Channel.Z: change.Shift.Z += value; break;
                case Channel.Pitch: change.Angles.X += value; break;
                case Channel.Yaw: change.Angles.Y += value; break;
                case Channel.Roll: change.Angles.Z += value; break;
                case Channel.ScaleX: change.Scale.X += value - share; break;
                case Channel.ScaleY: change.Scale.Y += value - share; break;
                case Channel.ScaleZ: change.Scale.Z += value - share; break;
            }
        }
    }

    static void Stop(AnimationState state)
    {
        state.Enabled = false;
        state.Time = state.FadeSpeed = 0;
        state.Weight = 1;
    }

    void Prepare()
    {
        states.Clear();
        foreach (var clip in Clips)
            states.Add(new(clip) { Bones = clip.Tracks.ConvertAll(track => FindBone(track.Bone)).ToArray() });
    }

    int FindBone(string name)
    {
        int known = Array.FindIndex(bones, bone => bone.Name == name);
        if (known >= 0)
            return known;
        var found = name.Length == 0 ? Object : Object.Find(name);
        if (found is null)
            return -1;
        var transform = found.Transform;
        bones = [.. bones, new() { Name = name, Object = found, Position = transform.LocalPosition, Rotation = transform.LocalRotation,
            Scale = transform.LocalScale }];
        return bones.Length - 1;
    }
}

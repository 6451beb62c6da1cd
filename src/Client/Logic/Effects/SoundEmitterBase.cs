using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Plays a sound that a builder has chosen.</summary>
public abstract class SoundEmitterBase : QBLogicObject
{
    const float CullingRadius = 2;

    readonly SoundLoader soundLoader = new();
    readonly SoundEmitterObject soundEmitterObject;

    protected SoundEmitterBase(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        soundEmitterObject = (SoundEmitterObject)Component!;

    protected abstract bool ShouldPlay { get; }

    public override void Initialize()
    {
        base.Initialize();
        // Inactive objects can't play sounds. The check starts the sound when the object is active.
        soundEmitterObject.SoundCheck.Emitter = this;
        soundLoader.AudioSource = soundEmitterObject.AudioSource;
        soundLoader.Callback = UpdateSound;
        SetupCulling(soundEmitterObject.VisualObject, CullingRadius);
        LoadSound();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        LoadSound();
    }

    public override bool Delete(QBWorldObjectClientManager registry, ref string errorText)
    {
        soundEmitterObject.AudioSource.Stop();
        return base.Delete(registry, ref errorText);
    }

    public override void Destroy()
    {
        soundLoader.Destroy();
        base.Destroy();
    }

    /// <summary>Applies the settings, and starts or stops the sound.</summary>
    internal void UpdateSound()
    {
        var source = soundEmitterObject.AudioSource;
        (source.Volume, source.Pitch) = (GetSetting<float>("volume"), GetSetting<float>("pitch"));
        Tune(source);
        if (source.IsPlaying == ShouldPlay)
            return;
        if (ShouldPlay)
            source.Play();
        else
            source.Stop();
    }

    protected abstract void Tune(AudioSource source);

    void LoadSound()
    {
        string url = GetSetting<string>("url");
        soundLoader.Url = url.Length > 0 ? url : (string)Kind.FindSetting("url")!.Value;
        soundLoader.LoadSound();
    }
}

public sealed class SoundEmitterObject : ObjectTemplate
{
    public required SceneObject VisualObject { get; set; }

    public required SoundEmitterActiveCheck SoundCheck { get; set; }

    public required AudioSource AudioSource { get; set; }
}

/// <summary>Starts the sound when the object becomes active, and then removes itself.</summary>
public sealed class SoundEmitterActiveCheck : Component
{
    public SoundEmitterBase? Emitter { get; set; }

    protected override void Update()
    {
        if (Emitter is null)
            return;
        Emitter.UpdateSound();
        Destroy();
    }
}

/// <summary>Plays a positional sound while it receives a signal.</summary>
[Kind(WorldObjectType.SoundEmitter)]
public sealed class QBSoundEmitter(WorldObjectTable data, WorldObjectMap worldObjects) : SoundEmitterBase(data, worldObjects)
{
    protected override bool ShouldPlay => InputState && !GetSetting<bool>("mute");

    public static float GetMinDistanceFromRangeAmbient(int range) => ReachOf(range).Min;

    public static float GetMaxDistanceFromRangeAmbient(int range) => ReachOf(range).Max;

    public override void OnInputStateChanged() => UpdateSound();

    protected override void Tune(AudioSource source)
    {
        source.Loop = GetSetting<bool>("loop");
        (source.MinDistance, source.MaxDistance) = ReachOf(GetSetting<int>("range"));
    }

    /// <summary>In meters: full volume up to the first distance, silent beyond the second.</summary>
    static (float Min, float Max) ReachOf(int range) => range switch
    {
        0 => (7, 14),
        1 => (12, 30),
        2 => (25, 65),
        _ => (5, 20),
    };
}

/// <summary>Plays a sound at the same volume everywhere, such as the world's music.</summary>
[Kind(WorldObjectType.GlobalSoundEmitter)]
public sealed class QBGlobalSoundEmitter(WorldObjectTable data, WorldObjectMap worldObjects) : SoundEmitterBase(data, worldObjects)
{
    protected override bool ShouldPlay => true;

    protected override bool HasVisualsInPlaymode => false;

    protected override void Tune(AudioSource source) => (source.Loop, source.SpatialBlend, source.Group) = (true, 0, Fanfares.WorldMusic);
}

using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>What plays a sound that its builder has chosen.</summary>
public abstract class SoundEmitterBase : QBLogicObject
{
    const float CullingRadius = 2;

    readonly SoundLoader soundLoader = new();
    readonly SoundEmitterObject soundEmitterObject;

    protected SoundEmitterBase(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) => soundEmitterObject = (SoundEmitterObject)Component!;

    protected abstract bool ShouldPlay { get; }

    public override void Initialize()
    {
        base.Initialize();
        // What isn't active is silent: as soon as it is, it begins.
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

    /// <summary>Plays as it is set, or stops.</summary>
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

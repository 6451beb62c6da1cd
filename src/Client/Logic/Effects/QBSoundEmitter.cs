using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Plays a sound around it while it gets a signal.</summary>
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

    /// <summary>In metres: as loud as can be up to the first, and not heard beyond the second.</summary>
    static (float Min, float Max) ReachOf(int range) => range switch
    {
        0 => (7, 14),
        1 => (12, 30),
        2 => (25, 65),
        _ => (5, 20),
    };
}

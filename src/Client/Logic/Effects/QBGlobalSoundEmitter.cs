using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Plays a sound that is heard everywhere, such as the music of the world.</summary>
[Kind(WorldObjectType.GlobalSoundEmitter)]
public sealed class QBGlobalSoundEmitter(WorldObjectTable data, WorldObjectMap worldObjects) : SoundEmitterBase(data, worldObjects)
{
    protected override bool ShouldPlay => true;

    protected override bool HasVisualsInPlaymode => false;

    protected override void Tune(AudioSource source) => (source.Loop, source.SpatialBlend) = (true, 0);
}

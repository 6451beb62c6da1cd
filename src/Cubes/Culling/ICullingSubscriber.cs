namespace Pavuro.Cubes;

/// <summary>Owns a sphere in <see cref="CullingApiWrapper"/>.</summary>
public interface ICullingSubscriber
{
    /// <summary>The sphere's place, which changes when others leave; -1 for none.</summary>
    int CullingIndex { get; set; }

    void OnStateChanged(SphereChange change);
}

namespace Pavuro.Client.GameModes;

/// <summary>Builders and those who try a world out start inside spawn points: then they don't see them.</summary>
public sealed class SpawnPointLook : Component
{
    /// <summary>Metres from its middle.</summary>
    const float Inside = 1.8f;

    List<MeshRenderer> renderers = [];
    bool isShown = true;

    public bool IsPlayed { get; set; }

    protected override void Start() => renderers = Object.GetAllBelow<MeshRenderer>(includeInactive: true);

    protected override void LateUpdate()
    {
        // The session can end in this very frame.
        if (Camera.Main.OrNone() is not { } eye)
            return;
        bool shows = !IsPlayed && Vector3.DistanceSquared(eye.Transform.Position, Transform.Position + Vector3.UnitY) > Inside * Inside;
        if (shows == isShown)
            return;
        isShown = shows;
        foreach (var renderer in renderers)
            renderer.Enabled = shows;
    }
}

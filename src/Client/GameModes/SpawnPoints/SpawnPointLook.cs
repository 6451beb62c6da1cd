namespace Pavuro.Client.GameModes;

/// <summary>Hides spawn points while the camera is inside them, because builders start there.</summary>
public sealed class SpawnPointLook : Component
{
    /// <summary>In meters from the center.</summary>
    const float Inside = 1.8f;

    List<MeshRenderer> renderers = [];
    bool isShown = true;

    public bool IsPlayed { get; set; }

    protected override void Start() => renderers = Object.GetAllBelow<MeshRenderer>(includeInactive: true);

    protected override void LateUpdate()
    {
        // The session may end in this frame.
        if (Camera.Main.OrNull() is not { } eye)
            return;
        bool shows = !IsPlayed && Vector3.DistanceSquared(eye.Transform.Position, Transform.Position + Vector3.UnitY) > Inside * Inside;
        if (shows == isShown)
            return;
        isShown = shows;
        foreach (var renderer in renderers)
            renderer.Enabled = shows;
    }
}

using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Wardrobe;

/// <summary>All avatars that the player has: one stands where he sees it, the others wait below the ground.</summary>
public sealed class AvatarStand : Component
{
    /// <summary>From the red spawn point down, in metres.</summary>
    const float ShownDepth = 1, HiddenDepth = 51;

    static readonly string[] movements = ["Idle", "Jump", "Dead", "Swim", "Walk"];

    readonly List<QBBody> bodies = [];
    Vector3 hidden;
    Quaternion rotation;
    int movement;

    public required AvatarCarousel Carousel { get; set; }

    /// <summary>In the order in which he got them.</summary>
    public IReadOnlyList<QBBody> Bodies => bodies;

    /// <summary>Where the one stands that is shown.</summary>
    public Vector3 Place { get; private set; }

    public int ShownIndex { get; private set; }

    public QBBody Shown => bodies[ShownIndex];

    /// <summary>The world stands.</summary>
    public void Initialize()
    {
        var spawn = QBGameControllerBase.WOCM.GetWorldObjectClientWhere(static wo => wo.WorldObjectType == WorldObjectType.SpawnPointRed)!;
        (Place, hidden, rotation) = (spawn.WorldPosition - ShownDepth * Vector3.UnitY, spawn.WorldPosition - HiddenDepth * Vector3.UnitY,
            spawn.WorldRotation);
        spawn.SceneObject.SetActive(false);
        (Carousel.Bodies, Carousel.Place) = (bodies, Place);
        Carousel.Left += Hide;
        foreach (var body in QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBBody>().Where(body => !body.IsPlayerBody)
            .OrderBy(body => body.Id))
            Add(body);
        Show(0);
        Object.Add(new AvatarLight());
    }

    /// <summary>It comes from the side, and takes the place of the present one.</summary>
    public void TurnTo(int index)
    {
        int before = ShownIndex;
        ShownIndex = index;
        SelectionLayers.SetLayerRecursively(Shown.Transform, select: true);
        // The editor looks there at once.
        (Shown.WorldPosition, Shown.WorldRotation) = (Place, rotation);
        Carousel.TurnTo(before, index);
    }

    /// <summary>It stands there at once.</summary>
    public void Show(int index)
    {
        Carousel.Stop();
        foreach (var other in bodies)
            if (other.Visible)
                Hide(other);
        ShownIndex = index;
        var body = Shown;
        (body.WorldPosition, body.WorldRotation, body.Visible) = (Place, rotation, true);
        SelectionLayers.SetLayerRecursively(body.Transform, select: true);
    }

    /// <param name="id">Of the world object. Nothing changes when none has it.</param>
    public void ShowBody(int id)
    {
        if (bodies.FindIndex(body => body.Id == id) is >= 0 and var index)
            Show(index);
    }

    /// <summary>Another one, which waits to be shown.</summary>
    public void Add(QBBody body)
    {
        bodies.Add(body);
        Prepare(body);
    }

    /// <summary>Another body shows the avatar that is shown now.</summary>
    public void Replace(QBBody body)
    {
        bodies[ShownIndex] = body;
        Prepare(body);
        Show(ShownIndex);
    }

    /// <summary>It does what comes next in the list, and goes on doing it.</summary>
    public void ShowNextMovement()
    {
        movement = (movement + 1) % movements.Length;
        Move(movements[movement]);
    }

    public void Move(string movement) => Shown.Animation.Play(movement);

    void Prepare(QBBody body)
    {
        foreach (var state in body.Animation.AvatarAnimation.States)
            state.Loops = true;
        body.Accessories.Repeats = true;
        // Clicks are meant for its parts.
        body.Collider.OrNone()?.Enabled = false;
        Hide(body);
    }

    void Hide(QBBody body)
    {
        // It may have been on its way.
        body.Scale = Vector3.One;
        (body.ShadowVisible, body.Visible, body.WorldPosition, body.WorldRotation) = (false, false, hidden, rotation);
        SelectionLayers.SetLayerRecursively(body.Transform, select: false);
    }
}

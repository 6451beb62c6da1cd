using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.AvatarEditor;

/// <summary>All avatars of the player. One is visible, and the others are below the ground.</summary>
public sealed class AvatarStand : Component
{
    /// <summary>In meters below the red spawn point.</summary>
    const float ShownDepth = 1, HiddenDepth = 51;

    static readonly string[] movements = ["Idle", "Jump", "Dead", "Swim", "Walk"];

    readonly List<QBBody> bodies = [];
    Vector3 hidden;
    Quaternion rotation;
    int movement;

    public required AvatarCarousel Carousel { get; set; }

    /// <summary>In the order in which the player received them.</summary>
    public IReadOnlyList<QBBody> Bodies => bodies;

    /// <summary>The position of the visible avatar.</summary>
    public Vector3 Place { get; private set; }

    public int ShownIndex { get; private set; }

    public QBBody Shown => bodies[ShownIndex];

    /// <summary>Call this when the world has been created.</summary>
    public void Initialize()
    {
        var spawn = QBGameControllerBase.WOCM.GetWorldObjectClientWhere(static wo => wo.WorldObjectType == WorldObjectType.SpawnPointRed)!;
        (Place, hidden, rotation) = (spawn.WorldPosition - ShownDepth * Vector3.UnitY, spawn.WorldPosition - HiddenDepth * Vector3.UnitY,
            spawn.WorldRotation);
        spawn.SceneObject.SetActive(false);
        (Carousel.Bodies, Carousel.Place) = (bodies, Place);
        Carousel.Left += Hide;
        foreach (var body in QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBBody>().Where(body => !body.IsPlayerBody)
            .OrderBy(FindAvatarId).ThenBy(body => body.Id))
            Add(body);
        Show(0);
        Object.Add(new AvatarLight());
    }

    /// <summary>Slides an avatar in, which replaces the current one.</summary>
    public void TurnTo(int index)
    {
        int before = ShownIndex;
        // Two quick clicks: this one was about to appear. It would stay here, invisible, and intercept clicks.
        if (!Shown.Visible)
            Hide(Shown);
        ShownIndex = index;
        SelectionLayers.SetLayerRecursively(Shown.Transform, select: true);
        // The editor points the camera there immediately.
        (Shown.WorldPosition, Shown.WorldRotation) = (Place, rotation);
        Carousel.TurnTo(before, index);
    }

    /// <summary>Replaces the visible avatar without an animation.</summary>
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

    /// <param name="id">The id of the world object. Does nothing if no avatar has it.</param>
    public void ShowBody(int id)
    {
        if (bodies.FindIndex(body => body.Id == id) is >= 0 and var index)
            Show(index);
    }

    /// <summary>Adds an avatar, which is hidden at first.</summary>
    public void Add(QBBody body)
    {
        bodies.Add(body);
        Prepare(body);
    }

    /// <summary>Replaces the body of an avatar, and returns its index.</summary>
    public int Replace(QBBody former, QBBody body)
    {
        int index = bodies.IndexOf(former);
        bodies[index] = body;
        Prepare(body);
        if (index == ShownIndex)
            Show(index);
        return index;
    }

    /// <summary>Repeats the next animation in the list.</summary>
    public void ShowNextMovement()
    {
        movement = (movement + 1) % movements.Length;
        Move(movements[movement]);
    }

    public void Move(string movement) => Shown.Animation.Play(movement);

    /// <summary>The avatar's id, which stays the same when it is reset and gets a new body.</summary>
    static int FindAvatarId(QBBody body) =>
        QBGameControllerBase.Game.AvatarMetaDataWoMap.TryGetValue(body.Id, out var avatar) ? avatar.AvatarID : 0;

    void Prepare(QBBody body)
    {
        foreach (var state in body.Animation.AvatarAnimation.States)
            state.Loops = true;
        body.Accessories.Repeats = true;
        // Clicks are for its parts.
        body.Collider.OrNull()?.Enabled = false;
        Hide(body);
    }

    void Hide(QBBody body)
    {
        // It may have been part of a carousel animation.
        body.Scale = Vector3.One;
        (body.ShadowVisible, body.Visible, body.WorldPosition, body.WorldRotation) = (false, false, hidden, rotation);
        SelectionLayers.SetLayerRecursively(body.Transform, select: false);
    }
}

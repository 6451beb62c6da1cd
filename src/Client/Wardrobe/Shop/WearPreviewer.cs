using Pavuro.Client.Avatar;
using Pavuro.Client.World;

namespace Pavuro.Client.Wardrobe;

/// <summary>
/// Shows a double of somebody, in what he wears or could wear. Many of them take turns at being drawn; whoever is looked at closely doesn't
/// wait.
/// </summary>
public sealed class WearPreviewer : Previewer
{
    const LayerFlags Everything = (LayerFlags)~0;

    /// <summary>From the camera to the figure, in metres.</summary>
    const float Distance = 7;

    /// <summary>For things. Somebody lets himself be seen from both sides, so many degrees and radians a second.</summary>
    const float DegreesPerSecond = 40, Swing = 38, SwingSpeed = 1.1f;

    /// <summary>Seconds after which what flies about him begins anew.</summary>
    const float ShowSeconds = 3;

    /// <summary>From everywhere, so that colours are what they are.</summary>
    static readonly Color light = new(0.55f, 0.55f, 0.55f);

    static readonly Vector3 studio = new(700, 1000, 0);

    QBBodyObject? figure;
    float turned, began, showsAgain = float.PositiveInfinity;
    bool isDrawn;

    /// <summary>
    /// Nothing is shown but what it wears, and that as large as can be. What only flies about somebody isn't shown alone.
    /// </summary>
    public bool IsAlone { get; set; }

    /// <summary>It turns, and is drawn in every frame.</summary>
    public bool IsTurning { get; set; }

    /// <summary>It is drawn in every frame.</summary>
    public bool IsUrgent { get; set; }

    /// <summary>Turns in its place until all that is to be worn is there. None for who is to be seen at once.</summary>
    public SceneObject? Wheel { get; set; }

    /// <summary>By how many degrees the player has turned it.</summary>
    public float Turned
    {
        get => turned;
        set => turned = value % 360;
    }

    /// <summary>How many times nearer it is than usual.</summary>
    public float Zoom { get; set; } = 1;

    public QBBodyObject? Figure => figure;

    public Camera? Eye => Camera;

    public WearView View { get; set; } = WearView.Whole;

    protected override PreviewGroup Group => SessionState.Get<Kept>().Group;

    /// <summary>Shows somebody's double; null for nobody.</summary>
    public void Show(QBBodyObject? body)
    {
        Clear();
        Picture.Enabled = false;
        if (body.OrNone() is null)
            return;
        SetStage(studio, 30);
        Camera!.Light = Camera.Light! with { Ambient = light };
        Stage!.SetActive(IsActiveAndEnabled);
        figure = Figurant.Of(body!, Stage, isBare: IsAlone && View.IsOfThings);
        Studio.Hide(figure.Transform, Everything);
        (began, showsAgain, isDrawn) = (Time.Now, float.PositiveInfinity, false);
        Move("Idle");
    }

    /// <summary>What it wears from now on, whatever its model does.</summary>
    public void Wear(IEnumerable<WornAccessory> things) => figure.OrNone()?.Accessories.Wear(things);

    /// <summary>What it wears, and in place of what is in the same slot, something else.</summary>
    public void TryOn(QBBodyObject body, WornAccessory thing) =>
        Wear([.. body.Accessories.Worn.Where(worn => worn.Slot != thing.Slot), thing]);

    public void Move(string movement) =>
        figure.OrNone()?.BoneAnimation.StartAnimation(movement, TransformNetworkManager.DelayedTime);

    /// <summary>It walks on the spot, and whatever can fly about it does.</summary>
    public void ShowEffects() => showsAgain = 0;

    protected override void LateUpdate()
    {
        if (Camera.OrNone() is not { } eye)
            return;
        bool isNew = FitPicture();
        if (Wheel.OrNone() is { } wheel)
        {
            bool isThere = figure!.Accessories.IsComplete;
            isDrawn &= isThere && !isNew;
            Picture.Enabled = isDrawn;
            wheel.SetActive(!isDrawn);
            if (!isThere)
                return;
            // Many come at a time, and the game would halt for all of them.
            isNew = false;
        }
        if (IsTurning)
            Turned = IsAlone ? Turned + DegreesPerSecond * Time.Delta : Swing * MathF.Sin((Time.Now - began) * SwingSpeed);
        if (Time.Now > showsAgain)
        {
            showsAgain = Time.Now + ShowSeconds;
            figure!.Accessories.OnMovement("Shake");
            figure.Accessories.OnMovement("Walk");
            Move("Walk");
        }
        if (eye.Target.OrNone() is null || !isNew && !IsTurning && !IsUrgent && !Group.IsTurnOf(this))
            return;
        Arrange(eye);
        Studio.Draw(eye, figure!.Transform, Everything);
        isDrawn = true;
    }

    void Arrange(Camera eye)
    {
        var place = figure!.Transform;
        var view = View;
        place.LocalRotation = Rotations.FromAngles(0, 180 + view.Yaw + turned, 0);
        if (IsAlone && figure.Accessories.Attached.Values.FirstOrDefault(thing => thing.IsSolid).OrNone() is { } thing)
        {
            var middle = place.ToLocal(thing.Transform.ToWorld(thing.LocalBounds.Center));
            place.LocalPosition = Vector3.Transform(-middle, place.LocalRotation);
            float size = Vectors.Largest(thing.LocalBounds.Size) * 1.2f;
            view = new(0, size, size, view.Yaw, FromAbove: 2.2f);
            figure.BoneAnimation.AvatarAnimation.Enabled = false;
        }
        float height = MathF.Max(view.Height, view.Width * eye.Target!.Height / eye.Target.Width) / Zoom;
        eye.FieldOfView = 2 * MathF.Atan(height / 2 / Distance) * (180 / MathF.PI);
        eye.Transform.LocalPosition = new(0, view.Middle + view.FromAbove, -Distance);
        eye.Transform.LookAt(studio + new Vector3(0, view.Middle, 0));
    }

    protected override void Clear()
    {
        base.Clear();
        figure = null;
    }

    sealed class Kept
    {
        public readonly PreviewGroup Group = new(drawnPerFrame: 1);
    }
}

/// <summary>What is to be seen of a figure.</summary>
/// <param name="Middle">How high above his feet, in metres.</param>
/// <param name="Height">How much of him there is to be seen at least.</param>
/// <param name="Width">The same from side to side.</param>
/// <param name="Yaw">Degrees by which he is turned away.</param>
/// <param name="FromAbove">How much higher the camera stands.</param>
public sealed record WearView(float Middle, float Height, float Width, float Yaw, float FromAbove = 0.6f)
{
    public static readonly WearView Whole = new(1.15f, 2.75f, 1.7f, 22);

    static readonly WearView head = new(1.87f, 1.6f, 1.45f, 25), back = new(1.1f, 1.85f, 1.6f, 198), around = new(1.15f, 2.6f, 1.6f, 30);

    /// <summary>Of something that can be shown without who wears it.</summary>
    public bool IsOfThings => this != Whole && this != around;

    /// <summary>Where something is worn.</summary>
    public static WearView Of(AccessorySlotType slot) => slot switch
    {
        AccessorySlotType.Head => head,
        AccessorySlotType.Back => back,
        _ => around,
    };
}

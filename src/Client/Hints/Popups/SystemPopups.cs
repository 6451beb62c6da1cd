namespace Pavuro.Client.Hints;

/// <summary>Closes its popup as soon as the player has used what it teaches.</summary>
public abstract class FirstTimeSystemPopup : Component
{
    /// <summary>The template names it.</summary>
    public float FadeDuration { get; set; } = 0.4f;

    float currentFade;

    public abstract bool IsFinished { get; }

    /// <summary>In every frame until then.</summary>
    protected abstract void Watch();

    protected override void Update()
    {
        Watch();
        if (!IsFinished)
            return;
        currentFade += Time.Delta;
        if (currentFade >= FadeDuration)
            Get<FirstTimeEventPopup>()!.PopSelf(Object);
    }
}

/// <summary>Teaches to look around: the right button held, and the mouse moved.</summary>
public sealed class FirstTimeSystemPopupCamera : FirstTimeSystemPopup
{
    float mouseMoved;

    // The template names these.

    /// <summary>Pixels.</summary>
    public float MouseMoveDistance { get; set; } = 30;

    /// <summary>Seen while he holds it.</summary>
    public required SceneObject ActiveImage { get; set; }

    public required SceneObject InActiveImage { get; set; }

    public override bool IsFinished => mouseMoved >= MouseMoveDistance;

    protected override void Watch()
    {
        bool isHeld = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelectAlt);
        if (isHeld)
            mouseMoved += Input.PointerMotion.Length();
        ActiveImage.SetActive(isHeld);
        InActiveImage.SetActive(!isHeld);
    }
}

/// <summary>Teaches keys: each is ticked off.</summary>
public class FirstTimeSystemPopupMovement : FirstTimeSystemPopup
{
    static readonly Color deactivated = new(0.75f, 0.75f, 0.75f, 0.75f);

    /// <summary>Those that he hasn't used yet. The template names them.</summary>
    public List<ControlImage> ControlImages { get; set; } = [];

    public override bool IsFinished => ControlImages.Count == 0;

    public void SetControl(PavuroControls control)
    {
        if (ControlImages.FindLast(image => image.Key == control) is not { } used)
            return;
        used.Control!.Color = deactivated;
        used.CheckMark.SetActive(true);
        ControlImages.Remove(used);
    }

    protected virtual bool IsUsed(PavuroControls control) => QBInputWrapper.GetBooleanControlDown(control);

    protected override void Watch()
    {
        for (int i = ControlImages.Count - 1; i >= 0; i--)
            if (IsUsed(ControlImages[i].Key))
                SetControl(ControlImages[i].Key);
    }

    [Setting]
    public sealed class ControlImage
    {
        public PavuroControls Key { get; set; }

        /// <summary>Shows the key.</summary>
        public Graphic? Control { get; set; }

        public required SceneObject CheckMark { get; set; }
    }
}

/// <summary>Up and down: whoever has let go of the key has seen where it leads.</summary>
public sealed class FirstTimeSystemPopupMovementHeight : FirstTimeSystemPopupMovement
{
    protected override bool IsUsed(PavuroControls control) => QBInputWrapper.GetBooleanControlUp(control);
}

using Pavuro.Client.Editor;
using Pavuro.Client.Onboarding;
using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.Hints;

/// <summary>
/// Leads through a tutorial: says what to do, counts, and shows only the tools that are being learnt. The account remembers each lesson
/// when it is done.
/// </summary>
public sealed class TutorialPanel : Component
{
    /// <summary>Whoever closes the choice and keeps what the cubes are made of would paint and see nothing.</summary>
    const byte OtherMaterial = 23;

    CubeModelingStateMachine machine = null!;
    MaterialsController? materials;
    byte materialBefore;
    bool isChoosing;
    Lesson? learnt;

    public Course Course { get; private set; } = null!;

    // The template names these.

    public Text Task { get; set; } = null!;

    public SceneObject Tick { get; set; } = null!;

    /// <summary>Only for what is counted.</summary>
    public SceneObject Progress { get; set; } = null!;

    public ProgressBar Bar { get; set; } = null!;

    public Text Number { get; set; } = null!;

    /// <summary>By <see cref="TutorialButton"/>.</summary>
    public SceneObject?[] Buttons { get; set; } = [];

    /// <summary>There from the start.</summary>
    public TutorialButton[] KnownButtons { get; set; } = [];

    public RawImage? Material { get; set; }

    /// <summary>Hops over what is to be pressed.</summary>
    public TutorialPointer Pointer { get; set; } = null!;

    public AudioSource Joy { get; set; } = null!;

    /// <summary>Cubes are to be left alone: something is to be pressed first.</summary>
    public bool CubesRest => Course.Current is null or { Button: not null };

    /// <summary>Call it once the panel is on the screen.</summary>
    public void Begin(CubeModelingStateMachine machine, IReadOnlyList<Lesson> lessons)
    {
        this.machine = machine;
        machine.Event = CubeModelingEvent.EditCubes;
        machine.OnEditCubeChange += OnEditCubeChange;
        materials = FindAbove<MaterialsController>();
        materials.OrNone()?.MaterialChange += ShowMaterial;
        ShowMaterial(machine.CurrentMaterialId);
        Course = new(lessons, Lessons.FirstOf(lessons, FirstTimeEventManager.State));
        Course.Learnt += OnLearnt;
        Show();
    }

    public void Press(TutorialButton button)
    {
        switch (button)
        {
            case TutorialButton.Cube:
                machine.Event = CubeModelingEvent.EditCubes;
                break;
            case TutorialButton.Brush:
                machine.Event = CubeModelingEvent.PaintCubes;
                break;
            case TutorialButton.Eraser:
                machine.Event = CubeModelingEvent.DeleteCubes;
                break;
            case TutorialButton.Material:
                (isChoosing, materialBefore) = (true, machine.CurrentMaterialId);
                FindAbove<IHandleMaterial>()?.ShowMaterialInventory();
                break;
        }
        Course.OnPressed(button);
        if (Course.Current is null)
            Close();
    }

    public void Close() => FindAbove<IUIStack>()?.Close(Object);

    protected override void OnEnable() => HintChooser.Present.IsSilent = true;

    protected override void OnDisable() => HintChooser.Present.IsSilent = false;

    protected override void Update()
    {
        if (isChoosing && ReferenceEquals(FindAbove<IUIStack>()?.Peak(), Object))
        {
            isChoosing = false;
            if (machine.CurrentMaterialId == materialBefore)
                machine.CurrentMaterialId = OtherMaterial;
        }
        // Whoever still drags enjoys it afterwards.
        if (isChoosing || Course.IsJoy && QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect))
            return;
        bool wasJoy = Course.IsJoy;
        Course.Update(Time.Delta);
        if (wasJoy && !Course.IsJoy)
            Show();
    }

    /// <summary>The keys of other tools do nothing here.</summary>
    protected override void LateUpdate() => QBInputWrapper.SuppressShortcutKeys();

    protected override void OnDestroy()
    {
        machine?.OnEditCubeChange -= OnEditCubeChange;
        materials.OrNone()?.MaterialChange -= ShowMaterial;
    }

    void OnEditCubeChange(int cubes, EditCubeChange change)
    {
        // What is pulled out of its cell goes on in a new cube: pulled it is all the same.
        Course.OnChange(cubes, change != EditCubeChange.CubeAdded ? change : machine.CurrentlyHeld switch
        {
            HoverType.Face => EditCubeChange.FaceMoved,
            HoverType.Edge => EditCubeChange.EdgeMoved,
            HoverType.Corner => EditCubeChange.VertexMoved,
            _ => change,
        });
        Show();
    }

    void OnLearnt(Lesson lesson)
    {
        learnt = lesson;
        if (Course.IsJoy)
            Joy.Play();
        FirstTimeEventManager.Note(lesson.Event);
        Show();
    }

    void ShowMaterial(byte material) =>
        Material.OrNone()?.Texture = QBMaterialRepository.Current.GetMaterial(material).ButtonTexture;

    void Show()
    {
        var lesson = Course.IsJoy ? learnt : Course.Current;
        if (lesson is null)
            return;
        Task.Value = TM._(lesson.Task);
        Task.Color = Course.IsJoy ? Look.Confirm : Look.Text;
        Tick.SetActive(Course.IsJoy);
        Progress.SetActive(lesson.Count > 1);
        int done = Course.IsJoy ? lesson.Count : Course.Done;
        Bar.Progress = (float)done / lesson.Count;
        Number.Value = $"{done}/{lesson.Count}";
        ShowButtons();
    }

    /// <summary>The latest tool alone, and once there is something to paint, the material.</summary>
    void ShowButtons()
    {
        var wanted = Course.IsJoy ? null : Course.Current?.Button;
        var known = KnownButtons.Concat(Course.Learned.Select(static lesson => lesson.Button).Append(wanted).OfType<TutorialButton>())
            .ToList();
        var tool = known.FindLast(static button => button is TutorialButton.Brush or TutorialButton.Eraser);
        for (int i = 0; i < Buttons.Length; i++)
            Buttons[i].OrNone()?.SetActive((TutorialButton)i switch
            {
                TutorialButton.Material or TutorialButton.Finish => known.Contains((TutorialButton)i),
                var button => button == tool,
            });
        Pointer.Target = wanted is { } next ? Buttons[(int)next] : null;
    }
}

namespace Pavuro.Engine;

/// <summary>A switch. Its mark is visible while it's on.</summary>
public sealed class Toggle : ClickControl
{
    [Setting] bool value;

    /// <summary>An object that is only visible while it's on.</summary>
    public SceneObject? Mark { get; set; }

    /// <summary>Called after every change. Copies keep it.</summary>
    public Action<Toggle>? OnChange { get; set; }

    /// <summary>For listeners that are added and removed while the game runs.</summary>
    public event Action<bool>? Changed;

    public bool Value
    {
        get => value;
        set
        {
            if (this.value == value)
                return;
            SetQuietly(value);
            OnChange?.Invoke(this);
            Changed?.Invoke(value);
        }
    }

    public void SetQuietly(bool value)
    {
        this.value = value;
        Mark.OrNull()?.SetActive(value);
    }

    protected internal override void OnCreate() => Mark.OrNull()?.SetActive(value);

    internal override void Act()
    {
        Value = !value;
        NotifyUse();
    }
}

namespace Pavuro.Engine;

/// <summary>On or off. Its mark is shown while it's on.</summary>
public sealed class Toggle : ClickControl
{
    [Setting] bool value;

    /// <summary>What is to be seen only while it's on.</summary>
    public SceneObject? Mark { get; set; }

    /// <summary>Called with every change. Copies keep it.</summary>
    public Action<Toggle>? OnChange { get; set; }

    /// <summary>For listeners that come and go while the game runs.</summary>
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
        Mark.OrNone()?.SetActive(value);
    }

    protected internal override void OnCreate() => Mark.OrNone()?.SetActive(value);

    internal override void Act()
    {
        Value = !value;
        TellUse();
    }
}

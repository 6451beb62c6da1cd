namespace Pavuro.Model;

public abstract class PavuroSettingBase(object value) : IPavuroSetting
{
    object value = value;

    public event Action<IPavuroSetting>? OnValueChange;

    public object Value
    {
        get => value;
        set
        {
            this.value = value;
            OnValueChange?.Invoke(this);
        }
    }

    public abstract PavuroSettingValueType PavuroSettingValueType { get; }

    public override string ToString() => $"Value {Value}";
}

namespace Pavuro.Model;

/// <summary>A setting's value, without its name and place.</summary>
public interface IPavuroSetting
{
    /// <summary>Called after each write, also when the value stays the same.</summary>
    event Action<IPavuroSetting>? OnValueChange;

    /// <summary>The boxed value; a write here is not held to the setting's range.</summary>
    object Value { get; set; }

    PavuroSettingValueType PavuroSettingValueType { get; }
}

namespace Pavuro.Model;

/// <summary>A setting that costs attribute points, or earns some where it is a handicap.</summary>
public interface IAttributeSetting
{
    /// <summary>What the present value costs.</summary>
    int AttributeValue { get; }

    AttributeSettingsExclusivityFlag ExclusivityFlag { get; set; }

    IPavuroSetting PavuroSetting { get; }

    string Key { get; }
}

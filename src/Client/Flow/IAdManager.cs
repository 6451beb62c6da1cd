namespace Pavuro.Client.Flow;

/// <summary>Shows advertisements, or none.</summary>
public interface IAdManager
{
    void InitializeAdConfigSettings(AdConfigSettings settings);
}

namespace Pavuro.Foundation;

/// <summary>Where statistics go.</summary>
public interface IStatisticsClient
{
    void PostCount(string name, int count);

    void PostValue(string name, float value);
}

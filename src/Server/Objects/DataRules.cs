using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What may stand in an object's data. Everything else would break the package that the next joiner gets.</summary>
static class DataRules
{
    const int LongestText = 10_000;
    const int LongestArray = 1000;
    const int MostEntries = 200;
    const int Deepest = 8;

    public static DataDictionary Check(DataDictionary data)
    {
        Check(data, 0);
        return data;
    }

    static void Check(DataDictionary data, int depth)
    {
        if (depth > Deepest || data.Count > MostEntries)
            throw new Refusal("Too much data");
        foreach (var (key, value) in data)
        {
            bool fits = value switch
            {
                int or bool or byte or long => true,
                float number => float.IsFinite(number),
                string text => text.Length <= LongestText,
                float[] numbers => numbers.Length <= LongestArray && numbers.All(float.IsFinite),
                int[] or bool[] or long[] => ((Array)value).Length <= LongestArray,
                DataDictionary => true,
                _ => false,
            };
            if (!fits || key.Length > 200)
                throw new Refusal($"{value} can't be data");
            if (value is DataDictionary inner)
                Check(inner, depth + 1);
        }
    }
}

namespace Pavuro.Client.UI;

/// <summary>Shows a number with rolling digits. If it has too many digits, shows nines.</summary>
public sealed class RollingNumberCounterAndroid : Component
{
    /// <summary>From left to right. Set by the template.</summary>
    public RollingNumberDigitAndroid[] Digits { get; set; } = [];

    public void SetCounter(int value)
    {
        int rest = Math.Clamp(value, 0, (int)Math.Pow(10, Digits.Length) - 1);
        for (int i = Digits.Length - 1; i >= 0; i--, rest /= 10)
            Digits[i].Number = rest % 10;
    }
}

/// <summary>A digit: a strip with 9, 0, 1 … 9 behind a window. It rolls directly to the next digit, and forward from 9 to 0.</summary>
public sealed class RollingNumberDigitAndroid : Component
{
    int targetNumber;
    float firstNumPosY = 29.5f, currNumPos, targetPosY, rollTimer = 1;
    bool started;

    public required Rect RollingDigitTransform { get; set; }

    /// <summary>The height of a digit.</summary>
    public float DigitSize { get; set; } = 29.5f;

    /// <summary>The number of changes per second.</summary>
    public float RollingSpeed { get; set; } = 6;

    public int Number
    {
        get => targetNumber;
        set
        {
            rollTimer = 0;
            currNumPos = HeightOf(value == 0 && targetNumber == 9 ? -1 : targetNumber);
            targetNumber = Math.Clamp(value, 0, 9);
            targetPosY = HeightOf(targetNumber);
            if (started)
                Place(currNumPos);
        }
    }

    protected override void Start()
    {
        started = true;
        firstNumPosY = RollingDigitTransform.Transform.LocalPosition.Y;
        Rect.Size = new(Rect.Width, DigitSize);
        // The number may have been set before the heights were known.
        currNumPos = targetPosY = HeightOf(targetNumber);
        Place(targetPosY);
    }

    protected override void Update()
    {
        if (rollTimer >= 1)
            return;
        rollTimer += RollingSpeed * Time.Delta;
        Place(Numbers.Lerp(currNumPos, targetPosY, Math.Clamp(rollTimer, 0, 1)));
    }

    float HeightOf(int slot) => DigitSize * (slot + 1) - MathF.Abs(firstNumPosY);

    void Place(float height) => RollingDigitTransform.Transform.LocalPosition =
        RollingDigitTransform.Transform.LocalPosition with { Y = height };
}

namespace Pavuro.Model;

/// <summary>The achievements. The number in each name is the required amount, or time in seconds.</summary>
public enum AchievementType
{
    TotalKill100 = 0,
    TotalKill500 = 1,
    TotalKill1000 = 2,
    GameKill10 = 3,
    GameKill50 = 4,
    GameKill150 = 5,
    SessionKill1 = 6,
    SessionKill20 = 7,
    SessionKill50 = 8,
    TotalFlagCapture50 = 9,
    TotalFlagCapture250 = 10,
    TotalFlagCapture500 = 11,
    GameFlagCapture25 = 12,
    GameFlagCapture50 = 13,
    GameFlagCapture100 = 14,
    SessionFlagCapture1 = 15,
    TotalTime3600 = 16,
    GameTime1800 = 17,
    SessionTime5 = 18,
}

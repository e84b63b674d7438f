namespace Velmora.UI.Game.Screens;

/// <summary>The screen that ends a chapter: it hands out what the player won and lets them choose how to go on.</summary>
public interface GameClearDisplay
{
    /// <summary>The chapter that was finished.</summary>
    ScenarioInfo CurrentScenario { set; }

    IReadOnlyList<ScenarioInfo> NextScenarios { set; }

    /// <summary>Says whether the partner would like to go on.</summary>
    Func<bool> IsPartnerWaiting { set; }

    /// <summary>Tells the partner that this player would like to; none for who plays alone.</summary>
    Action? TellPartner { set; }

    void Open();

    void Hide();

    /// <summary>Celebrates the chapter, then tells which one was chosen next.</summary>
    void ClearEventStart(Action<ScenarioInfo> onFinished);

    /// <summary>Only hands out tickets.</summary>
    void GetTicketEventStart(int ticketNum, Action onFinished);
}

#pragma once
#include "framework/Engine.h"

namespace game {
// Reads the tables on creation, and the language table again when the language changes. The derived module fills
// TableConfig. Don't query tables before isTableLoadFinish.
class AbstractTableModule : public Component {
    COMPONENT(AbstractTableModule, Component)
public:
    bool isTableLoadFinish() const { return m_IsTableLoadFinish; }
protected:
    virtual void InitPreLoadTableMetaData() = 0;
    virtual void OnTableLoadFinish() {}

    void OnCreate() override;
private:
    void HandleTableLoadFinish();
    void SwitchLanguage();
    void OnLanguageSwitchLoadFinish();

    bool m_IsTableLoadFinish = false;
};
} // namespace game
